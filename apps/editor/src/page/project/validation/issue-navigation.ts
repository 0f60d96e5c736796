import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { recordsIn } from "../../store/edit-record";
import { openTool } from "../../store/open-tool";
import type { ToolKind } from "../../store/workspace-tabs";
import { sectionNamed } from "../settings/settings-sections";
import { openMap } from "./map-places";
import { findNamed, isIn } from "./named-in-issue";
import { RECORD_PLACES } from "./record-places";

type Navigation = () => void;
type Rule = (bundle: ProjectBundle, issue: ValidationIssue) => Navigation | undefined;

const toMap: Rule = ({ maps }, issue) => {
  const map = findNamed(maps, issue, (name) => isIn(issue.location, `Map: ${name}`));
  return map && (() => openMap(map, issue));
};

const toRecord: Rule = (bundle, issue) => {
  const { location } = issue;
  for (const { list, heading, single, open } of RECORD_PLACES) {
    const record = findNamed<{ id: string; name: string }>(
      recordsIn(bundle, list),
      issue,
      (name) => isIn(location, `${heading} / ${name}`) || location === `${single}: ${name}`,
    );
    if (record) return () => open(record.id, bundle, issue);
  }
};

/** Issues about an id shared by several records have the list as their location, such as "Items". */
const toSharedId: Rule = (bundle, issue) => {
  const { id, location } = issue;
  const place = RECORD_PLACES.find(
    ({ heading }) => id.startsWith(`duplicate:${heading}:`) && heading === location,
  );
  const sharedId = id.slice(id.lastIndexOf(":") + 1);
  return place && (() => place.open(sharedId, bundle, issue));
};

const toTool =
  (kind: ToolKind, place: RegExp): Rule =>
  (_bundle, { location }) =>
    place.test(location) ? () => openTool(kind) : undefined;

/** Issues about an invalid value have its path as their location, such as "database.items.2.price". */
const toFaultyRecord: Rule = (bundle, issue) => {
  const [list, position] = issue.location.replace(/^database\./, "").split(".");
  const place = RECORD_PLACES.find((candidate) => candidate.list === list);
  const record = place && recordsIn(bundle, place.list)[Number(position)];
  return record && (() => place.open(record.id, bundle, issue));
};

const toSettings: Rule = (_bundle, { location }) =>
  /settings|^project$|^manifest\./i.test(location)
    ? () => openTool("settings", sectionNamed(location))
    : undefined;

const RULES: Rule[] = [
  toMap,
  toRecord,
  toSharedId,
  toFaultyRecord,
  // Checked before the settings, because a plugin's name can contain the word "settings".
  toTool("plugins", /^plugins\b/i),
  toSettings,
  toTool("gui", /^(gui|visualTheme)\b/i),
  toTool("translations", /^locales\b/),
];

/** Returns a function that opens the place where an issue can be fixed; undefined if its location is unknown. */
export function issueNavigation(bundle: ProjectBundle, issue: ValidationIssue): Navigation | undefined {
  for (const rule of RULES) {
    const open = rule(bundle, issue);
    if (open) return open;
  }
}
