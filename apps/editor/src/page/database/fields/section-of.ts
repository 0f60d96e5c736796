import { type ComponentType, memo } from "react";
import type { RecordForm } from "./record-form";

/**
 * A section that is drawn again only when one of the fields it shows changes. A list of a thousand skills takes
 * longer to draw than a typed letter may.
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
