import type { Asset } from "@halvane/shared/model/assets";
import type { AudioEntry } from "@halvane/shared/model/audio";
import { useEditorStore } from "../store/editor-store";

/**
 * The file of a sound and its settings bear one name, by which it is found wherever sounds are chosen. What the author
 * has named apart stays so.
 */
export function renameSound(label: string, renamed: Asset | AudioEntry, name: string): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  if (!openedProject) return;
  const { assets, audio } = openedProject.bundle;
  const settings = "assetId" in renamed ? renamed : audio.find(({ assetId }) => assetId === renamed.id);
  const bearsName = (record: Asset | AudioEntry) =>
    record.name === renamed.name &&
    (record.id === settings?.id || record.id === (settings?.assetId ?? renamed.id));
  const file = assets.findIndex(bearsName);
  const entry = audio.findIndex(bearsName);
  mutateBundle(label, (bundle) => {
    if (file >= 0) bundle.assets[file]!.name = name;
    if (entry >= 0) bundle.audio[entry]!.name = name;
  });
}
