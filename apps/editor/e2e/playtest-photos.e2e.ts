/*
 * Checks how a playtest loads image files, with one large valid picture and one file that is no
 * picture. Both get an asset and an event that shows them, and are written to the project folder
 * before the editor opens it. The game then loads all its files, and the test looks at the
 * resulting textures.
 */
import { randomFillSync } from "node:crypto";
import { mkdtemp, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { PNG } from "pngjs";
import { afterAll, expect, it } from "vitest";
import { saveProject } from "../src/host/project/save-project";
import { type Editor, launchEditor } from "./driver";
import { openProjectFolder } from "./map-project";
import { startPlaytest } from "./start-playtest";

const PHOTO = "asset-photo";
const BROKEN = "asset-broken";

let editor: Editor | undefined;

afterAll(() => editor?.kill());

/** A picture that can't be compressed, like a photo. */
function photo(): Uint8Array {
  // Random bytes leave the PNG compression nothing to shorten: 800 × 600 pixels with 4 bytes each
  // stay at about 1.9 MB.
  const picture = new PNG({ width: 800, height: 600 });
  randomFillSync(picture.data);
  return PNG.sync.write(picture);
}

it("loads photos in a playtest without data URLs, which would interrupt the game", async () => {
  const root = await mkdtemp(join(tmpdir(), "halvane-photos-"));
  const project = createSmallProject();
  const hero = project.assets.find(({ type }) => type === "image")!;
  // The events are manual and the test doesn't run them. They refer to the pictures, as an
  // author's project would.
  for (const id of [PHOTO, BROKEN]) {
    project.assets.push({ ...hero, id, name: id, path: `${id}.png`, metadata: {} });
    const place = { x: 0.5, y: 0.5, anchorX: 0.5, anchorY: 0.5, scale: 1, opacity: 1 };
    const commands = [{ type: "showPicture" as const, pictureId: "photo", assetId: id, ...place }];
    project.commonEvents.push({ id: `common-${id}`, name: id, trigger: "manual", commands });
  }
  await writeFile(join(root, `${PHOTO}.png`), photo());
  await writeFile(join(root, `${BROKEN}.png`), "This is not a picture.");
  await saveProject(root, project, { backup: false });

  editor = await launchEditor();
  const { page } = editor;
  await openProjectFolder(editor, root);
  await startPlaytest(page);
  // The callback runs in the page and can't see the constants of the test, so it repeats the ids
  // as text.
  const loaded = await page.evaluate(async () => {
    const { debug, game } = window.halvaneGame!;
    await debug!.loadAllFiles();
    const { textures } = game.scene.scenes[0] as GameScene;
    const { src, width } = textures.get("asset-photo").getSourceImage() as HTMLImageElement;
    return { scheme: src.slice(0, 5), width, hasBroken: textures.exists("asset-broken") };
  });
  // Five characters are enough to tell "blob:" from "data:". The broken file must not stop the
  // loading or leave a texture.
  expect(loaded).toEqual({ scheme: "blob:", width: 800, hasBroken: false });
});
