import type { Asset } from "@halvane/shared/model/assets";
import type { OpenedProject } from "../../bridge/operations";
import { useEditorStore } from "../store/editor-store";
import { assetImage, pictureWritten, usePictureRevisions } from "./asset-image";

interface PictureTimes {
  project: string;
  pictures: Asset[];
  times: (number | null)[];
  revisions: Readonly<Record<string, number>>;
}

/**
 * Reloads pictures that the author has changed in another program, each time the editor's window gets or loses the
 * focus. A file that was still being written is read the next time.
 */
export function reloadChangedPictures(): void {
  let seen: Promise<PictureTimes | undefined> | undefined;
  async function look() {
    const seenBefore = seen;
    seen = readPictureTimes();
    const [before, now] = await Promise.all([seenBefore, seen]);
    if (!before || before.project !== now?.project) return;
    const timesBefore = new Map(before.pictures.map(({ path }, index) => [path, before.times[index]]));
    now.pictures.forEach((picture, index) => {
      const { path } = picture;
      const timeBefore = timesBefore.get(path);
      const time = now.times[index];
      const isOwnWork = before.revisions[path] !== now.revisions[path];
      // The time is null if the file was missing for a moment, while another program saved it or a cloud service
      // synced it. Such a file is read again, too.
      if (time === undefined || timeBefore === undefined || time === timeBefore || isOwnWork) return;
      // The new revision is stored, so that it doesn't count as the editor's own change. If the file was only half
      // written, the next check then reads it again.
      now.revisions = { ...now.revisions, [path]: pictureWritten(picture) };
      // Reading the picture updates its record. The game needs the new size, even if the editor doesn't show the
      // picture.
      assetImage(picture).catch(() => {});
    });
  }
  window.addEventListener("blur", look);
  window.addEventListener("focus", look);
  useEditorStore.subscribe(({ openedProject }, { openedProject: before }) => {
    if (!openedProject) return;
    if (openedProject.rootPath !== before?.rootPath) {
      void readNewerPictures(openedProject);
      // Runs the first check now, because the author may save a picture before the editor notices that its window
      // lost the focus.
      void look();
    } else if (openedProject.bundle.assets !== before.bundle.assets) {
      readRewritten(openedProject.bundle.assets, before.bundle.assets);
    }
  });
}

/**
 * Reads the pictures of records that undo has restored. Undo doesn't restore the pictures, so the records may have an
 * old size.
 */
function readRewritten(assets: readonly Asset[], before: readonly Asset[]): void {
  const known = new Set(before);
  const revisions = usePictureRevisions.getState();
  for (const asset of assets) {
    if (revisions[asset.path] && !known.has(asset)) assetImage(asset).catch(() => {});
  }
}

/** Reads pictures that were changed while the project was closed, because the game needs their new size. */
async function readNewerPictures({ bundle }: OpenedProject): Promise<void> {
  const savedAt = Date.parse(bundle.manifest.modifiedAt);
  const pictures = bundle.assets.filter(({ type, source }) => type === "image" && source === "imported");
  const times = await window.halvane.getAssetTimes(pictures.map(({ path }) => path)).catch(() => []);
  for (const [index, picture] of pictures.entries()) {
    if ((times[index] ?? 0) > savedAt) await assetImage(picture).catch(() => {});
  }
}

async function readPictureTimes(): Promise<PictureTimes | undefined> {
  const project = useEditorStore.getState().openedProject;
  if (!project) return undefined;
  const pictures = project.bundle.assets.filter(({ type }) => type === "image");
  const revisions = usePictureRevisions.getState();
  const times = await window.halvane.getAssetTimes(pictures.map(({ path }) => path)).catch(() => []);
  return { project: project.rootPath, pictures, times, revisions };
}
