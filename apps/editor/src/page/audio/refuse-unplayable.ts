import type { ImportedAssetFile } from "../../bridge/operations";

/** Throws if a newly imported sound can't be played. Decodes only the beginning of the file. */
export async function refuseUnplayable({ name, type, relativePath }: ImportedAssetFile): Promise<void> {
  if (type !== "audio") return;
  const player = new Audio();
  player.preload = "metadata";
  player.src = await window.halvane.readAssetDataUrl(relativePath);
  await new Promise((resolve, reject) => {
    player.onloadedmetadata = resolve;
    player.onerror = () =>
      reject(
        new Error(
          `"${name}" can't be played, so it wasn't imported. It may be damaged, or have the wrong extension.`,
        ),
      );
  });
}
