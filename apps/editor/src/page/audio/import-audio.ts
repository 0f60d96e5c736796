import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createId } from "@halvane/shared/model/record-ids";
import { failureMessage } from "../../bridge/failure-message";
import { useEditorStore } from "../store/editor-store";
import { refuseUnplayable } from "./refuse-unplayable";

const store = useEditorStore.getState;

/** Asks for files and adds an entry for each sound among them; answers the first entry's id. */
export async function importAudio(category: "music" | "sounds"): Promise<string | undefined> {
  const project = store().openedProject?.rootPath;
  try {
    const files = await window.halvane.importAssets(category);
    for (const file of files) if (file.type === "audio") await refuseUnplayable(file);
    if (files.length === 0 || store().openedProject?.rootPath !== project) return;
    const entryIds = files.map(() => createId("audio"));
    store().mutateBundle("Import audio", ({ assets, audio }) => {
      for (const [index, file] of files.entries()) {
        let asset = assets.find(({ path }) => path === file.relativePath);
        if (!asset) {
          asset = importedAsset(file, file.category, { mimeType: file.mimeType });
          assets.push(asset);
        }
        if (asset.type !== "audio") continue;
        audio.push({
          id: entryIds[index]!,
          name: file.name,
          assetId: asset.id,
          category: category === "music" ? "music" : "sound",
          volume: 0.8,
          pitch: 1,
          pan: 0,
          loop: category === "music",
          loopStart: 0,
          loopEnd: 0,
          fadeInMs: 0,
          fadeOutMs: 0,
          tags: [],
          notes: "Imported audio",
        });
      }
    });
    for (const { name, type } of files) {
      if (type !== "audio") {
        store().addOutput("info", `"${name}" is no sound. It can be found in the Asset Manager.`);
      }
    }
    const added = new Set(store().openedProject!.bundle.audio.map(({ id }) => id));
    return entryIds.find((id) => added.has(id));
  } catch (failure) {
    store().addOutput("error", failureMessage(failure, "Audio import failed."));
  }
}
