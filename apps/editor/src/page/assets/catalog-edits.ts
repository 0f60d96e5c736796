import { isPlayedByRules, isShownByRules } from "@halvane/runtime/loading/assets-in-play";
import { countReferences, refersTo } from "@halvane/shared/assets/count-references";
import { editedTileSheets } from "@halvane/shared/content/tileset-pictures";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { createId } from "@halvane/shared/model/record-ids";
import { copyName } from "@halvane/shared/model/record-names";
import { summarizeList } from "@halvane/shared/text/listed";
import { failureMessage } from "../../bridge/failure-message";
import { paintingIsSaved } from "../animation/paint/painting-is-saved";
import { ask } from "../form/ask";
import { useEditorStore } from "../store/editor-store";
import { lostClips } from "./lost-clips";
import { removeAssetFromProject } from "./remove-asset-from-project";

const store = useEditorStore.getState;

/** Adds a second record of the same file and selects it, so that it can have its own name and clips. */
export function duplicateReference(asset: Asset): void {
  const name = copyName(asset.name, store().openedProject!.bundle.assets);
  const copy = { ...structuredClone(asset), id: createId("asset"), name };
  store().mutateBundle("Duplicate asset reference", ({ assets }) => {
    assets.push(copy);
  });
  store().setInspectorSelection({ type: "asset", id: copy.id });
}

const PLAYED_BY_GAME =
  "The game plays this sound by itself, without an event. If you remove the sound, the game is silent at that moment.";
const SHOWN_BY_GAME =
  "The game shows this picture by itself in battles. If you remove the picture, players see nothing at that moment, or only a plain circle.";

/** Removes the asset from the project after the author has confirmed. The file stays. */
export function removeAsset(asset: Asset): void {
  if (!paintingIsSaved([asset])) return;
  const { id, name } = asset;
  const { openedProject, inspectorSelection, setInspectorSelection, mutateBundle, addOutput } = store();
  const { bundle } = openedProject!;
  const clips = lostClips(bundle, id);
  if (!ask(questionBeforeRemoving(asset, bundle, clips))) return;
  mutateBundle("Remove asset from project", (draft) => {
    removeAssetFromProject(draft, id);
    // Stores the tileset's settings for this sheet, so that they return if the file is imported again.
    for (const [position, tileset] of bundle.tilesets.entries()) {
      if (tileset.assetId === id) draft.tilesets[position]!.leftSheets = editedTileSheets(tileset, asset);
    }
  });
  if (clips) addOutput("info", `Removed "${name}" and ${clips}. Undo restores everything.`);
  if (inspectorSelection?.type === "asset" && inspectorSelection.id === id) setInspectorSelection(null);
}

function questionBeforeRemoving({ id, name }: Asset, bundle: ProjectBundle, clips?: string): string {
  // A sound's own settings are removed with it, so they cause no warnings.
  const audio = bundle.audio.filter(({ assetId }) => assetId !== id);
  const references = countReferences({ ...bundle, audio }, id);
  const question =
    references > 0
      ? `This asset has approximately ${references} project reference(s). Deleting it from the catalog will create validation warnings. Continue?`
      : `Remove "${name}" from the project catalog? The copied file will be kept for recovery.`;
  const users = namesOfUsers(bundle, id);
  return [
    question,
    ...(users.length > 0 ? [`Used in ${summarizeList(users)}.`] : []),
    ...(clips ? [`This also removes ${clips}.`] : []),
    ...(isPlayedByRules(id, bundle.assets) ? [PLAYED_BY_GAME] : []),
    ...(isShownByRules(id) ? [SHOWN_BY_GAME] : []),
  ].join("\n\n");
}

/** The names of the maps, common events, database records, tilesets, GUI layouts and stamps that use the asset. */
function namesOfUsers(bundle: ProjectBundle, id: string): string[] {
  const { maps, commonEvents, tilesets, gui, mapStamps, visualTheme } = bundle;
  const { schemaVersion: _, ...lists } = bundle.database;
  const records = [
    ...maps,
    ...commonEvents,
    ...Object.values(lists).flat(),
    ...tilesets,
    ...gui,
    ...mapStamps,
  ];
  const names = records.filter((record) => refersTo(record, id)).map(({ name }) => `"${name}"`);
  return refersTo(visualTheme, id) ? [...names, "the theme"] : names;
}

export async function revealAsset({ path }: Asset): Promise<void> {
  const { openedProject, addOutput } = store();
  if (!openedProject) return;
  const { rootPath } = openedProject;
  const separator = rootPath.includes("\\") ? "\\" : "/";
  try {
    await window.halvane.revealPath([rootPath, ...path.split("/")].join(separator));
  } catch (failure) {
    addOutput("error", failureMessage(failure));
  }
}
