import type { Asset, AssetCategory } from "@halvane/shared/model/assets";
import type { AudioEntry } from "@halvane/shared/model/audio";
import { useEditorStore } from "../store/editor-store";

/** The file of a sound and its settings get one name, by which it is found wherever sounds are chosen. */
export function renameSound(label: string, renamed: Asset | AudioEntry, name: string): void {
  editBoth(label, renamed, { name }, { name });
}

/** The game reads files of music and ambience when they are played, and all others before it begins. */
export function changeKind(entry: AudioEntry, category: AudioEntry["category"]): void {
  editBoth("Change audio category", entry, { category }, { category: fileCategory(category) });
}

function fileCategory(category: AudioEntry["category"]): AssetCategory {
  if (category === "ambience") return category;
  return ["music", "battle-music", "victory"].includes(category) ? "music" : "sounds";
}

function editBoth(
  label: string,
  edited: Asset | AudioEntry,
  ofSettings: Partial<AudioEntry>,
  ofFile: Partial<Asset>,
): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  if (!openedProject) return;
  const { assets, audio } = openedProject.bundle;
  const fileId = "assetId" in edited ? edited.assetId : edited.id;
  const file = assets.findIndex(({ id }) => id === fileId);
  const settings = audio.findIndex(({ id, assetId }) => id === edited.id || assetId === edited.id);
  mutateBundle(label, (bundle) => {
    if (file >= 0) Object.assign(bundle.assets[file]!, ofFile);
    if (settings >= 0) Object.assign(bundle.audio[settings]!, ofSettings);
  });
}
