import type { ImportedAssetFile } from "../../bridge/operations";
import { readAssetBlob } from "../images/asset-image";

/** Throws if a newly imported sound can't be played. Decodes only the beginning of the file. */
export async function refuseUnplayable({ name, type, relativePath }: ImportedAssetFile): Promise<void> {
  if (type !== "audio") return;
  const player = new Audio();
  player.preload = "metadata";
  // A data URL of a long song would block the window for seconds.
  const url = URL.createObjectURL(await readAssetBlob(relativePath));
  player.src = url;
  await new Promise((resolve, reject) => {
    player.onloadedmetadata = resolve;
    player.onerror = () =>
      reject(
        new Error(
          `"${name}" can't be played, so it wasn't imported. It may be damaged, or have the wrong extension.`,
        ),
      );
  }).finally(() => URL.revokeObjectURL(url));
}
