import { type ComponentType, memo } from "react";
import type { RecordForm } from "./record-form";

/**
 * Memoizes a form section, so that it only re-renders when one of its fields changes. Rendering a list of a thousand
 * skills for each typed letter would be too slow.
 */
export function sectionOf<Entry>(
  fields: readonly (keyof Entry)[],
  Section: ComponentType<RecordForm<Entry>>,
) {
  return memo(
    Section,
    (before, after) =>
      before.update === after.update &&
      before.faults === after.faults &&
      fields.every((field) => before.entry[field] === after.entry[field]),
  );
}
