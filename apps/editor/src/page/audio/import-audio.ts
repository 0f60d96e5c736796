import { importedAsset } from "@halvane/shared/assets/imported-asset";
import type { AudioEntry } from "@halvane/shared/model/audio";
import { createId } from "@halvane/shared/model/record-ids";
import { failureMessage } from "../../bridge/failure-message";
import type { ImportedAssetFile } from "../../bridge/operations";
import { chooseFiles, inspectFiles, replacementHint } from "../assets/import-assets";
import { useEditorStore } from "../store/editor-store";
import { refuseUnplayable } from "./refuse-unplayable";
import { newSettings } from "./sound-settings";

const store = useEditorStore.getState;

/**
 * Asks for files and adds an entry for each new sound. Returns the id of the first sound's entry. A sound that
 * already has an entry doesn't get another, because the game uses only the first entry of each file.
 */
export async function importAudio(category: "music" | "sounds"): Promise<string | undefined> {
  const project = store().openedProject?.rootPath;
  try {
    const chosen = await chooseFiles(category);
    const files = [...(await inspectFiles(chosen, refuseUnplayable)).keys()];
    if (files.length === 0 || store().openedProject?.rootPath !== project) return;
    const known = files.map(({ relativePath }) => entryOfFile(relativePath));
    const newFiles = files.filter((_, index) => !known[index]);
    const { assets } = store().openedProject!.bundle;
    if (newFiles.length > 0) addEntries(newFiles, category);
    for (const sentence of replacementHint(newFiles, assets)) {
      store().addOutput("info", sentence);
    }
    for (const entry of known) {
      if (entry) store().addOutput("info", `This sound is already in the project, as "${entry.name}".`);
    }
    for (const { name, type } of files) {
      if (type !== "audio") {
        store().addOutput("info", `"${name}" is not a sound. You can find it in the Asset Manager.`);
      }
    }
    const sound = files.find(({ type }) => type === "audio");
    return sound && entryOfFile(sound.relativePath)?.id;
  } catch (failure) {
    store().addOutput("error", failureMessage(failure, "Audio import failed."));
  }
}

function entryOfFile(path: string): AudioEntry | undefined {
  const { assets, audio } = store().openedProject!.bundle;
  const ids = assets.filter((asset) => asset.path === path).map(({ id }) => id);
  return audio.find(({ assetId }) => ids.includes(assetId));
}

function addEntries(files: readonly ImportedAssetFile[], category: "music" | "sounds"): void {
  store().mutateBundle("Import audio", ({ assets, audio }) => {
    for (const file of files) {
      let asset = assets.find(({ path }) => path === file.relativePath);
      if (!asset) {
        asset = importedAsset(file, file.category, { mimeType: file.mimeType });
        assets.push(asset);
      }
      if (asset.type !== "audio") continue;
      const kind = category === "music" ? category : "sound";
      audio.push(newSettings(createId("audio"), asset, kind, 0.8));
    }
  });
}
