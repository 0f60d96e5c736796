import type { Asset } from "@halvane/shared/model/assets";
import type { AudioEntry } from "@halvane/shared/model/audio";
import { useEditorStore } from "../store/editor-store";

/** The file of a sound and its settings get one name, by which it is found wherever sounds are chosen. */
export function renameSound(label: string, renamed: Asset | AudioEntry, name: string): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  if (!openedProject) return;
  const { assets, audio } = openedProject.bundle;
  const fileId = "assetId" in renamed ? renamed.assetId : renamed.id;
  const file = assets.findIndex(({ id }) => id === fileId);
  const settings = audio.findIndex(({ id, assetId }) => id === renamed.id || assetId === renamed.id);
  mutateBundle(label, (bundle) => {
    if (file >= 0) bundle.assets[file]!.name = name;
    if (settings >= 0) bundle.audio[settings]!.name = name;
  });
}
