import type { ValidationIssue } from "@halvane/shared/validation/validate-project";

interface NamedRecord {
  id: string;
  name: string;
}

/** Whether a location is this thing or is inside it. */
export const isIn = (location: string, thing: string) =>
  location === thing || location.startsWith(`${thing} /`);

/**
 * Finds the record with the name in the issue's location. If several have it, the issue's id contains the record's
 * id.
 */
export function findNamed<Thing extends NamedRecord>(
  things: readonly Thing[],
  { id }: ValidationIssue,
  isNamed: (name: string) => boolean,
): Thing | undefined {
  const named = things.filter(({ name }) => isNamed(name));
  const ids = id.split(":");
  return named.find((thing) => ids.includes(thing.id)) ?? named[0];
}

/** Finds the part of a record that a path refers to: "gui.0.widgets.2.width" is in the third widget. */
export function partAtPath<Part>(
  parts: readonly Part[],
  { location }: ValidationIssue,
  key: string,
): Part | undefined {
  const position = new RegExp(`\\.${key}\\.(\\d+)\\b`).exec(location)?.[1];
  return position === undefined ? undefined : parts[Number(position)];
}
