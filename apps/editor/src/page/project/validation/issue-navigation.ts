import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { DATABASE_CATEGORIES } from "../../store/database-categories";
import { recordsIn } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";
import { type ToolKind, toolTab } from "../../store/workspace-tabs";

type Navigation = () => void;
type Rule = (bundle: ProjectBundle, location: string) => Navigation | undefined;

const store = useEditorStore.getState;

/** Without a record the tool forgets the one it was opened on. */
const showTool = (kind: ToolKind, resourceId?: string) => store().openTab({ ...toolTab(kind), resourceId });

/** Whether a location is a thing or a place in it. */
const isIn = (location: string, thing: string) => location === thing || location.startsWith(`${thing} /`);

interface NamedRecord {
  id: string;
  name: string;
}

const named = <Thing extends NamedRecord>(things: readonly Thing[], location: string, label: string) =>
  things.find(({ name }) => isIn(location, `${label} / ${name}`));

const toMap: Rule = ({ maps }, location) => {
  const map = maps.find(({ name }) => isIn(location, `Map: ${name}`));
  if (!map) return;
  const place = location.slice(`Map: ${map.name}`.length);
  const event = map.events.find(({ name }) => isIn(place, ` / Event: ${name}`));
  return () => {
    store().setMap(map.id);
    if (!event) return;
    store().setInspectorSelection({ type: "event", id: event.id, mapId: map.id });
    showTool("events");
  };
};

type Category = (typeof DATABASE_CATEGORIES)[number];

function showRecord(category: Category, id: string): Navigation {
  return () => {
    store().setDatabaseCategory(category.id);
    store().setInspectorSelection({ type: category.selection, id });
  };
}

const toRecord: Rule = (bundle, location) => {
  for (const category of DATABASE_CATEGORIES) {
    const record = named<NamedRecord>(recordsIn(bundle, category.id), location, category.findingLabel);
    if (record) return showRecord(category, record.id);
  }
};

const toClip: Rule = ({ animations }, location) => {
  const clip = named(animations, location, "Animations");
  return (
    clip &&
    (() => {
      store().setInspectorSelection({ type: "asset", id: clip.assetId });
      showTool("animation", clip.id);
    })
  );
};

const toAsset: Rule = ({ assets }, location) => {
  const asset = assets.find(
    ({ name }) => isIn(location, `Assets / ${name}`) || isIn(location, `Animations / ${name}`),
  );
  return (
    asset &&
    (() => {
      store().setInspectorSelection({ type: "asset", id: asset.id });
      showTool("assets");
    })
  );
};

const toTileset: Rule = ({ tilesets }, location) => {
  const tileset = named(tilesets, location, "Tilesets");
  return tileset && (() => showTool("tileset", tileset.id));
};

const toTool =
  (kind: ToolKind, place: RegExp): Rule =>
  (_bundle, location) =>
    place.test(location) ? () => showTool(kind) : undefined;

/** A value that breaks a rule is found at its path, such as "database.items.2.price". */
const toFaultyRecord: Rule = (bundle, location) => {
  const [root, list, position] = location.split(".");
  const category = DATABASE_CATEGORIES.find(({ id }) => root === "database" && id === list);
  const record = category && recordsIn(bundle, category.id)[Number.parseInt(position ?? "", 10)];
  return record && showRecord(category, record.id);
};

const RULES: Rule[] = [
  toMap,
  toRecord,
  toClip,
  toAsset,
  toTileset,
  toTool("settings", /settings|^project$/i),
  toTool("plugins", /^Plugins/),
  toTool("gui", /^GUI/),
  toFaultyRecord,
];

/** Opens the place where a finding can be mended; nothing when its location leads nowhere. */
export function issueNavigation(bundle: ProjectBundle, issue: ValidationIssue): Navigation | undefined {
  for (const rule of RULES) {
    const open = rule(bundle, issue.location);
    if (open) return open;
  }
}
