import type { Asset } from "@halvane/shared/model/assets";
import { useEditorStore } from "../store/editor-store";
import { pictureWritten, usePictureRevisions } from "./asset-image";

interface SeenPictures {
  project: string;
  pictures: Asset[];
  times: (number | null)[];
  revisions: Readonly<Record<string, number>>;
}

/**
 * Another program can save a picture of the project over only while its author works there: when he comes back, whoever
 * shows such a picture reads it again.
 */
export function followPicturesFromOutside(): void {
  let left: Promise<SeenPictures | undefined> | undefined;
  window.addEventListener("blur", () => {
    left = seePictures();
  });
  window.addEventListener("focus", async () => {
    const [before, now] = await Promise.all([left, seePictures()]);
    if (!before || before.project !== now?.project) return;
    const timesBefore = new Map(before.pictures.map(({ path }, index) => [path, before.times[index]]));
    now.pictures.forEach((picture, index) => {
      const { path } = picture;
      const timeBefore = timesBefore.get(path);
      const isOwnWork = before.revisions[path] !== now.revisions[path];
      if (timeBefore && timeBefore !== now.times[index] && !isOwnWork) pictureWritten(picture);
    });
  });
}

async function seePictures(): Promise<SeenPictures | undefined> {
  const project = useEditorStore.getState().openedProject;
  if (!project) return undefined;
  const pictures = project.bundle.assets.filter(({ type }) => type === "image");
  const revisions = usePictureRevisions.getState();
  const times = await window.halvane.getAssetTimes(pictures.map(({ path }) => path)).catch(() => []);
  return { project: project.rootPath, pictures, times, revisions };
}
