import { cutClip } from "@halvane/shared/assets/asset-setup";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationClip, AnimationFrame, Overlay } from "@halvane/shared/model/animations";
import type { Asset, AssetMetadata } from "@halvane/shared/model/assets";
import type { HitShape } from "@halvane/shared/model/hit-shapes";
import { expect, it, vi } from "vitest";
import { type PixelImage, pixel } from "../map/drawing/pixels";
import { useEditorStore } from "../store/editor-store";
import { fitRecords } from "./fit-records";

const store = useEditorStore.getState;

/** Figures as large as the picture: any line would part them. */
vi.mock("../map/drawing/tile-sheet", () => ({
  tileSheet: () => ({
    cut: ({ width, height }: PixelImage) => ({
      width,
      height,
      pixels: new Uint32Array(width * height).fill(pixel(0, 0, 0)),
    }),
  }),
}));

it.each<[string, AssetMetadata, AssetMetadata]>([
  [
    "tiles that came in as a sheet of one frame",
    { role: "tileset", frameWidth: 64, frameHeight: 64, columns: 1, rows: 1 },
    { frameHeight: 96 },
  ],
  ["a portrait", { role: "portrait" }, {}],
  [
    "a figure with its feet above the lower edge",
    { role: "sprite-sheet", frameWidth: 32, frameHeight: 32, columns: 2, rows: 2, originX: 16, originY: 30 },
    { rows: 3 },
  ],
])("lets the record follow a picture that has grown: %s", (_name, metadata, expected) => {
  const bundle = createSmallProject();
  const file = { name: "drawn", relativePath: "assets/drawn.png", type: "image" } as const;
  const drawn = importedAsset(file, "sprites", { ...metadata, width: 64, height: 64 });
  bundle.assets.push(drawn);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const { validationIssues } = store();

  fitRecords(drawn, { naturalWidth: 64, naturalHeight: 96 } as HTMLImageElement);
  const fitted = store().openedProject!.bundle.assets.at(-1)!;
  expect(fitted.metadata).toEqual({ ...metadata, ...expected, width: 64, height: 96 });
  expect(store()).toMatchObject({ validationIssues, dirty: true, historyPast: [] });

  // Whoever still has the record of before changes nothing any more.
  fitRecords(drawn, { naturalWidth: 9, naturalHeight: 9 } as HTMLImageElement);
  expect(store().openedProject!.bundle.assets.at(-1)).toBe(fitted);
});

function openProjectWithFox() {
  const bundle = createSmallProject();
  const file = { name: "fox", relativePath: "assets/fox.png", type: "image" } as const;
  const grid = { frameWidth: 32, frameHeight: 48, columns: 3, rows: 4 };
  const fox = importedAsset(file, "sprites", { role: "sprite-sheet", width: 96, height: 192, ...grid });
  const request = {
    action: "walk",
    direction: "west",
    firstFrame: 3,
    lastFrame: 5,
    framesPerSecond: 8,
  } as const;
  const clips = [cutClip(fox, request, []) as AnimationClip];
  bundle.assets.push(fox);
  bundle.animations.push(...clips);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  return { fox, clips };
}

it("lets boxes and points grow with a figure that was enlarged as a whole", () => {
  const { fox, clips } = openProjectWithFox();
  const [clip] = clips as [AnimationClip];
  fitRecords(fox, { naturalWidth: 192, naturalHeight: 384 } as HTMLImageElement);
  const { frames } = store().openedProject!.bundle.animations.at(-1)!;
  expect(frames.map(({ frame }) => frame)).toEqual([3, 4, 5]);
  const [{ boxes, attachments }] = clip.frames as [AnimationFrame];
  const body = boxes[0]!.shape as Extract<HitShape, { shape: "rectangle" }>;
  const hand = attachments[1]!;
  expect(frames[0]!.boxes[0]!.shape).toEqual({
    shape: "rectangle",
    x: 0,
    y: 2 * body.y,
    width: 2 * body.width,
    height: 2 * body.height,
  });
  expect(frames[0]!.attachments[1]).toEqual({ ...hand, x: 2 * hand.x, y: 2 * hand.y });
});

it.each([
  [32, 48],
  [40, 40],
  [48, 96],
  [64, 192],
  [97, 193],
])(
  "has the clips of before when a picture was saved at %i × %i by mistake, and put back",
  (naturalWidth, naturalHeight) => {
    const { fox, clips } = openProjectWithFox();
    fitRecords(fox, { naturalWidth, naturalHeight } as HTMLImageElement);
    const cropped = store().openedProject!.bundle.assets.at(-1)!;
    fitRecords(cropped, { naturalWidth: 96, naturalHeight: 192 } as HTMLImageElement);
    const { assets, animations } = store().openedProject!.bundle;
    expect(assets.at(-1)).toEqual(fox);
    expect(animations.slice(-clips.length)).toEqual(clips);
  },
);

it("has the circles of before when quite another picture lay there for a while", () => {
  const { fox, clips } = openProjectWithFox();
  clips[0]!.frames[0]!.boxes[0]!.shape = { shape: "circle", x: 0, y: -10, radius: 8 };
  fitRecords(fox, { naturalWidth: 300, naturalHeight: 300 } as HTMLImageElement);
  const other = store().openedProject!.bundle.assets.at(-1)!;
  fitRecords(other, { naturalWidth: 96, naturalHeight: 192 } as HTMLImageElement);
  const [frame] = store().openedProject!.bundle.animations.at(-1)!.frames;
  expect(frame!.boxes[0]!.shape).toMatchObject({ shape: "circle", radius: expect.closeTo(8) });
});

it("keeps a weapon in the hand that holds it, whichever of both sheets has grown", () => {
  const { fox, clips } = openProjectWithFox();
  const { bundle } = store().openedProject!;
  const sword = { ...fox, id: "asset-sword", path: "assets/sword.png" };
  const overlay = { kind: "weapon", layer: "auto", assetId: sword.id, originX: 16, originY: 40 } as const;
  const overlays: Overlay[] = [{ ...overlay, frameWidth: 32, frameHeight: 48 }];
  Object.assign(clips[0]!, { overlays });
  bundle.assets.push(sword);
  const fitted = (asset: Asset, naturalWidth: number, naturalHeight: number) => {
    store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
    fitRecords(asset, { naturalWidth, naturalHeight } as HTMLImageElement);
    const { assets, animations } = store().openedProject!.bundle;
    return { columns: assets.find(({ id }) => id === asset.id)!.metadata.columns, clip: animations.at(-1)! };
  };
  for (const asset of [fox, sword]) expect(fitted(asset, 128, 192)).toEqual({ columns: 3, clip: clips[0] });
  expect(fitted(sword, 192, 384).clip.overlays).toEqual([
    { ...overlay, frameWidth: 64, frameHeight: 96, originX: 32, originY: 80 },
  ]);
});
