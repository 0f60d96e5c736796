/*
 * Runs the small example project without a window and checks how pictures of unusual kinds end up
 * on the screen: characters with few or no animations, uncut objects, backgrounds, chunk textures
 * and sheets of the wrong size. Each test changes some assets, animations or map settings, starts
 * the game with them and reads the resulting Phaser objects. Tests that depend on movement or on
 * later frames let the game go on with `play` before they look.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { expect, it } from "vitest";
import { type EntitySprite, entryBody } from "../core/game-world";
import { startWithoutWindow } from "../fixtures/game-without-window";
import { ownPicture } from "../fixtures/own-picture";

const project = createSmallProject();
const [village] = project.maps;

/** Starts a game in the small project's village, with these changes. */
function start(change: Partial<ProjectBundle>, map: Partial<typeof village> = {}) {
  // The map loses its events first, and `map` can put some back. `change` comes last, so a `maps`
  // in it would replace this map altogether.
  return startWithoutWindow({ ...project, maps: [{ ...village!, events: [], ...map }], ...change });
}

it("a character with only walk animations stands on the first frame, and runs with the same animations", async () => {
  // Only the walk clips are left, so standing, running and guarding have none of their own.
  const { scene, play } = await start({
    animations: project.animations.filter(({ action }) => action === "walk"),
  });
  const { player, keys, animations } = scene.world;
  // A clip with a single frame counts as standing, even while Phaser says that it is playing.
  const looks = () => [
    player!.anims.isPlaying && player!.anims.currentAnim!.frames.length > 1,
    player!.frame.name,
  ];
  // Looked up at each call, because the player's direction changes during the test.
  const firstStep = () =>
    animations!.clip("asset-hero", "walk", scene.world.playerDirection)!.frames[0]!.frame;
  await play(2);
  expect(looks()).toEqual([false, firstStep()]);
  for (const run of [false, true]) {
    for (const direction of ["up", "right"] as const) {
      keys![direction].isDown = true;
      keys!.run.isDown = run;
      await play(10);
      expect(looks()[0], `${direction}, ${run ? "running" : "walking"}`).toBe(true);
      keys![direction].isDown = false;
      await play(2);
      expect(looks()).toEqual([false, firstStep()]);
    }
  }
  // The left key stays down while guard is pressed, so the walk has to stop because of guarding
  // and not because a key was released.
  keys!.left.isDown = true;
  await play(10);
  keys!.guard.isDown = true;
  await play(2);
  expect(looks()[0], "guarding without a picture of it").toBe(false);
});

it("a walking hero's picture can change to one without animations", async () => {
  const assets = [
    ...project.assets,
    ownPicture("asset-own", { role: "sprite-sheet", width: 20, height: 27 }),
  ];
  const { scene, play } = await start({ assets });
  const { world, state } = scene;
  world.keys!.right.isDown = true;
  await play(10);
  // The right key is never released. A larger x at the end shows that the hero kept walking
  // through the change of picture.
  const { x } = world.player!;
  scene.arriving.need(scene.bundle.assets, () => {});
  // The test changes only the state and leaves the sprite alone, so the scene has to notice the
  // new picture by itself.
  state.actorSpriteAssetIds[world.controlledActorId] = "asset-own";
  await play(10);
  expect(world.player!.texture.key).toBe("asset-own");
  expect(world.player!.x).toBeGreaterThan(x);
});

it.each<[string, Asset["metadata"], number, number]>([
  ["at the bottom", { width: 96, height: 64 }, 48, 64],
  ["where the author has set them", { width: 96, height: 64, originX: 40, originY: 60 }, 40, 60],
  ["at the bottom even if it is small", { width: 12, height: 10 }, 6, 10],
])("an uncut picture is centered on its cell, with its feet %s", async (_, metadata, feetX, feetY) => {
  const [example] = village!.events;
  const thing: MapEvent = {
    ...example!,
    x: 6,
    y: 6,
    movement: "stationary",
    spriteAssetId: "asset-thing",
    pages: [{ ...example!.pages[0]!, conditions: [], commands: [], collision: true }],
  };
  const assets = [...project.assets, ownPicture("asset-thing", { role: "object", ...metadata })];
  const { scene, play } = await start({ assets }, { events: [thing] });
  await play(2);
  const object = scene.world.eventVisuals[0]!.object as EntitySprite;
  // Both are in the picture's pixels. Without a set origin they are half the width and the full
  // height: 96 by 64 gives 48 and 64.
  expect([object.displayOriginX, object.displayOriginY]).toEqual([feetX, feetY]);
  const body = entryBody(object)!;
  // Zero digits still means less than half a pixel apart.
  expect(body.center.x).toBeCloseTo(object.x, 0);
  // Y grows downwards, so the body has to reach from above the feet to below them.
  expect(body.bottom - object.y).toBeGreaterThan(0);
  expect(body.top).toBeLessThan(object.y);
});

it("a background that doesn't repeat starts at the view's corner, even on a small map", async () => {
  const sky = { assetId: "asset-sky", speedX: 0.5, speedY: 0.5, repeatX: false, repeatY: false, opacity: 1 };
  const assets = [
    ...project.assets,
    ownPicture("asset-sky", { role: "background", width: 640, height: 360 }),
  ];
  const { scene, play } = await start({ assets }, { parallaxLayers: [sky] });
  const camera = scene.cameras.main;
  const background = () =>
    scene.children.list.find(
      (object) => (object as EntitySprite).texture?.key === "asset-sky",
    ) as EntitySprite;
  for (const zoom of [1, 2, 4]) {
    camera.setZoom(zoom);
    for (const [x, y] of [
      [1, 1],
      [10, 8],
    ] as const) {
      scene.world.player!.setPosition(x * 16, y * 16);
      await play(60);
      // The camera zooms around the middle of the view, which moves the visible corner inwards.
      // For a side of 640 it is at 0 with zoom 1, at 160 with zoom 2 and at 240 with zoom 4. A
      // background that began beyond it would leave a gap.
      const corner = (side: number) => (side / 2) * (1 - 1 / zoom);
      expect(background().x).toBeLessThanOrEqual(corner(camera.width));
      expect(background().y).toBeLessThanOrEqual(corner(camera.height));
    }
  }
});

it.each([4, 8, 64, 128, 256, 512])(
  "chunks of %d pixel tiles have textures that don't wrap around",
  async (side) => {
    const { scene, play } = await start({}, { tileWidth: side, tileHeight: side });
    await play(2);
    const { list } = scene.textures;
    const chunks = Object.keys(list).filter((key) => key.startsWith("engine:map-chunk"));
    // Without this, the loop below would pass with nothing to check.
    expect(chunks.length).toBeGreaterThan(0);
    const isPowerOfTwo = (pixels: number) => Number.isInteger(Math.log2(pixels));
    for (const key of chunks) {
      const { width, height } = scene.textures.get(key).getSourceImage();
      expect(width).toBeGreaterThan(1);
      // Phaser makes a WebGL texture repeat if both its sides are powers of two, so it is enough
      // that one isn't. 256 by 258 would pass, 256 by 128 would not.
      expect(isPowerOfTwo(width) && isPowerOfTwo(height)).toBe(false);
    }
  },
);

it.each<[string, Asset["metadata"]["role"], boolean]>([
  ["a character", "sprite-sheet", true],
  ["an object", "object", false],
])("%s with the author's own picture has a shadow (%s): %s", async (_, role, casts) => {
  const [example] = village!.events;
  // The example's own shadow is left out, so only the role of the picture differs between the two
  // cases.
  const { shadowAssetId: _own, ...plain } = example!;
  const event = {
    ...plain,
    spriteAssetId: "asset-own",
    pages: [{ ...example!.pages[0]!, conditions: [], commands: [] }],
  };
  const assets = [...project.assets, ownPicture("asset-own", { role, width: 20, height: 27 })];
  const { scene } = await start({ assets }, { events: [event] });
  expect(scene.world.eventVisuals[0]!.shadow !== undefined).toBe(casts);
});

// Each expected text is a frame's cut x, y, width and height. In a sheet of 46 by 95, the frame at
// 32, 72 has only 14 by 23 pixels left. In one of 32 by 72 it lies fully outside, so it is empty.
it.each<[string, { width: number; height: number }, string[]]>([
  [
    "was made wider in another program",
    { width: 5 * 16, height: 4 * 24 },
    ["0,0,16,24", "16,24,16,24", "32,72,16,24"],
  ],
  ["lost a column and a row", { width: 2 * 16, height: 3 * 24 }, ["0,0,16,24", "16,24,16,24", "0,0,0,0"]],
  ["lost some pixels at its edges", { width: 46, height: 95 }, ["0,0,16,24", "16,24,16,24", "32,72,14,23"]],
])("an animation uses the columns in the asset's record when the sheet %s", async (_, size, shown) => {
  const frameSize = { frameWidth: 16, frameHeight: 24 };
  // `size` changes only the width and height. The record still says 3 columns and 4 rows, which no
  // longer fits the picture.
  const assets = project.assets.map((asset) =>
    asset.id === "asset-hero"
      ? { ...asset, metadata: { ...frameSize, columns: 3, rows: 4, ...size } }
      : asset,
  );
  const animations = project.animations.map((clip) => {
    const [first] = clip.frames;
    // With 3 columns, frame 4 is in column 1 of row 1, at 16, 24, and frame 11 in column 2 of row
    // 3, at 32, 72. Counting the 5 columns of the wider sheet instead would put frame 4 at 64, 0.
    return { ...clip, frames: [0, 4, 11].map((frame) => ({ ...first!, frame })) };
  });
  const { scene } = await start({ assets, animations });
  const { frames } = scene.world.player!.anims.currentAnim!;
  expect(
    frames.map(({ frame: { cutX, cutY, cutWidth, cutHeight } }) => [cutX, cutY, cutWidth, cutHeight].join()),
  ).toEqual(shown);
  // Feet and body stay where they are.
  expect(frames.map(({ frame }) => [frame.realWidth, frame.realHeight])).toEqual(frames.map(() => [16, 24]));
});
