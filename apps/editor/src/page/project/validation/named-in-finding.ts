import type { ValidationIssue } from "@halvane/shared/validation/validate-project";

interface NamedRecord {
  id: string;
  name: string;
}

/** Whether a location is a thing or a place in it. */
export const isIn = (location: string, thing: string) =>
  location === thing || location.startsWith(`${thing} /`);

/** Of several records with the name, the one whose identifier the finding has in its own. */
export function findNamed<Thing extends NamedRecord>(
  things: readonly Thing[],
  { id }: ValidationIssue,
  isNamed: (name: string) => boolean,
): Thing | undefined {
  const named = things.filter(({ name }) => isNamed(name));
  const ids = id.split(":");
  return named.find((thing) => ids.includes(thing.id)) ?? named[0];
}

/** The part of a record with a value that breaks a rule: at "gui.0.widgets.2.width" it is the third of the widgets. */
export function partAtPath<Part>(
  parts: readonly Part[],
  { location }: ValidationIssue,
  key: string,
): Part | undefined {
  const position = new RegExp(`\\.${key}\\.(\\d+)\\b`).exec(location)?.[1];
  return position === undefined ? undefined : parts[Number(position)];
}
