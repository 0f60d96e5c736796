import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { DATABASE_CATEGORIES, type DatabaseCategory } from "../../store/database-categories";
import { type RecordListName, recordsIn } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { openTool } from "../../store/open-tool";
import { assetTab, type ToolKind } from "../../store/workspace-tabs";

type Navigation = () => void;
type Rule = (bundle: ProjectBundle, issue: ValidationIssue) => Navigation | undefined;

const store = useEditorStore.getState;

interface NamedRecord {
  id: string;
  name: string;
}

/** Where the records of a list are opened, and what findings call them: "Items / Harpoon" or "Item: Harpoon". */
interface RecordPlace {
  list: RecordListName;
  heading: string;
  single?: string;
  open: (id: string, bundle: ProjectBundle) => void;
}

const PLACES: readonly RecordPlace[] = [
  ...DATABASE_CATEGORIES.map(
    ({ id: category, findingLabel, findingLabelOfOne, selection }: DatabaseCategory): RecordPlace => ({
      list: category,
      heading: findingLabel,
      single: findingLabelOfOne,
      open(id) {
        store().setDatabaseCategory(category);
        store().setInspectorSelection({ type: selection, id });
      },
    }),
  ),
  { list: "animations", heading: "Animations", open: openClip },
  { list: "assets", heading: "Assets", open: openAsset },
  // A clip that is missing is told at the sheet.
  { list: "assets", heading: "Animations", open: openAsset },
  { list: "tilesets", heading: "Tilesets", open: (id) => openTool("tileset", id) },
  {
    list: "commonEvents",
    heading: "Common events",
    single: "Common event",
    open: (id) => openTool("common-events", id),
  },
  { list: "audio", heading: "Audio", single: "Audio", open: (id) => openTool("audio", id) },
  { list: "maps", heading: "Maps", open: (id) => store().setMap(id) },
];

function openClip(id: string, { animations }: ProjectBundle) {
  const clip = animations.find((candidate) => candidate.id === id);
  if (clip) store().setInspectorSelection({ type: "asset", id: clip.assetId });
  openTool("animation", id);
}

function openAsset(id: string, { assets }: ProjectBundle) {
  const asset = assets.find((candidate) => candidate.id === id);
  store().setInspectorSelection({ type: "asset", id });
  if (asset) store().openTab(assetTab(asset.category));
}

/** Whether a location is a thing or a place in it. */
const isIn = (location: string, thing: string) => location === thing || location.startsWith(`${thing} /`);

/** Of several records with the name, the one whose identifier the finding has in its own. */
function findNamed<Thing extends NamedRecord>(
  things: readonly Thing[],
  { id }: ValidationIssue,
  isNamed: (name: string) => boolean,
): Thing | undefined {
  const named = things.filter(({ name }) => isNamed(name));
  const ids = id.split(":");
  return named.find((thing) => ids.includes(thing.id)) ?? named[0];
}

function showMap(map: GameMap, event: MapEvent | undefined): Navigation {
  return () => {
    store().setMap(map.id);
    if (!event) return;
    store().setInspectorSelection({ type: "event", id: event.id, mapId: map.id });
    openTool("events");
  };
}

const toMap: Rule = ({ maps }, issue) => {
  const { location } = issue;
  const map = findNamed(maps, issue, (name) => isIn(location, `Map: ${name}`));
  if (!map) return;
  const place = location.slice(`Map: ${map.name}`.length);
  return showMap(
    map,
    findNamed(map.events, issue, (name) => isIn(place, ` / Event: ${name}`)),
  );
};

const toRecord: Rule = (bundle, issue) => {
  const { location } = issue;
  for (const { list, heading, single, open } of PLACES) {
    const record = findNamed<NamedRecord>(
      recordsIn(bundle, list),
      issue,
      (name) => isIn(location, `${heading} / ${name}`) || location === `${single}: ${name}`,
    );
    if (record) return () => open(record.id, bundle);
  }
};

/** An identifier that several records share is told at their list, such as "Items". */
const toSharedId: Rule = (bundle, { id, location }) => {
  const place = PLACES.find(({ heading }) => id.startsWith(`duplicate:${heading}:`) && heading === location);
  const sharedId = id.slice(id.lastIndexOf(":") + 1);
  return place && (() => place.open(sharedId, bundle));
};

const toTool =
  (kind: ToolKind, place: RegExp): Rule =>
  (_bundle, { location }) =>
    place.test(location) ? () => openTool(kind) : undefined;

/** A value that breaks a rule is found at its path, such as "database.items.2.price". */
const toFaultyRecord: Rule = (bundle, { location }) => {
  const [list, position, inner, innerPosition] = location.replace(/^database\./, "").split(".");
  const place = PLACES.find((candidate) => candidate.list === list);
  const record = place && recordsIn(bundle, place.list)[Number(position)];
  if (!record) return;
  const event = list === "maps" && inner === "events" && (record as GameMap).events[Number(innerPosition)];
  return event ? showMap(record as GameMap, event) : () => place.open(record.id, bundle);
};

const RULES: Rule[] = [
  toMap,
  toRecord,
  toSharedId,
  toFaultyRecord,
  toTool("settings", /settings|^project$|^manifest\./i),
  toTool("plugins", /^plugins\b/i),
  toTool("gui", /^(gui|visualTheme)\b/i),
  toTool("translations", /^locales\b/),
];

/** Opens the place where a finding can be mended; nothing when its location leads nowhere. */
export function issueNavigation(bundle: ProjectBundle, issue: ValidationIssue): Navigation | undefined {
  for (const rule of RULES) {
    const open = rule(bundle, issue);
    if (open) return open;
  }
}
