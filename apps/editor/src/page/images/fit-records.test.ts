import { cutClip } from "@halvane/shared/assets/asset-setup";
import { importedAsset } from "@halvane/shared/assets/imported-asset";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { AnimationClip, Overlay } from "@halvane/shared/model/animations";
import type { Asset, AssetMetadata } from "@halvane/shared/model/assets";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { fitRecords } from "./fit-records";

const store = useEditorStore.getState;

const SHEET = { role: "sprite-sheet", width: 96, height: 192, frameWidth: 32, frameHeight: 48 } as const;
const ONE_FRAME = { width: 64, height: 64, frameWidth: 64, frameHeight: 64, columns: 1, rows: 1 };
const PICTURES = {
  fox: { ...SHEET, columns: 3, rows: 4 },
  knight: { ...SHEET, columns: 3, rows: 4 },
  sword: { ...SHEET, columns: 3, rows: 4 },
  tree: { ...ONE_FRAME, role: "object", originX: 32, originY: 60 },
  tiles: { ...ONE_FRAME, role: "tileset", originX: 32, originY: 64 },
  face: { role: "portrait", width: 64, height: 64 },
} satisfies Record<string, AssetMetadata>;
type Picture = keyof typeof PICTURES;

/** The fox and the knight walk in cells 3 to 5, the knight with his sword. */
function openProject() {
  const bundle = createSmallProject();
  const add = (name: Picture) => {
    const file = { name, relativePath: `assets/${name}.png`, type: "image" } as const;
    const asset = importedAsset(file, "sprites", PICTURES[name]);
    bundle.assets.push(asset);
    return asset;
  };
  const walk = {
    action: "walk",
    direction: "west",
    firstFrame: 3,
    lastFrame: 5,
    framesPerSecond: 8,
  } as const;
  const addWalk = (asset: Asset, overlays?: Overlay[]) =>
    bundle.animations.push({ ...(cutClip(asset, walk, []) as AnimationClip), ...(overlays && { overlays }) });
  const pictures = {
    fox: add("fox"),
    knight: add("knight"),
    sword: add("sword"),
    tree: add("tree"),
    tiles: add("tiles"),
    face: add("face"),
  };
  const held = { frameWidth: 32, frameHeight: 48, originX: 16, originY: 40 };
  addWalk(pictures.fox);
  addWalk(pictures.knight, [{ ...held, kind: "weapon", layer: "auto", assetId: pictures.sword.id }]);
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  return { bundle, pictures };
}

const recordOf = ({ id }: Asset) => store().openedProject!.bundle.assets.find((asset) => asset.id === id)!;
const pictureOf = (naturalWidth: number, naturalHeight: number) =>
  ({ naturalWidth, naturalHeight }) as HTMLImageElement;

/** `expected`: what changes beside the size; nothing at all without it. */
it.each<[string, Picture, [number, number], AssetMetadata?, number[]?]>([
  ["more rows", "fox", [96, 240], { rows: 5 }],
  ["twice the rows", "fox", [96, 384], { rows: 8 }],
  ["longer rows", "fox", [128, 192], { columns: 4 }, [4, 5, 6]],
  ["longer rows and more of them", "fox", [160, 240], { columns: 5, rows: 5 }, [5, 6, 7]],
  ["perhaps enlarged", "fox", [192, 384]],
  ["cropped below", "fox", [96, 96]],
  ["cropped at the right, and longer", "fox", [64, 240]],
  ["of an odd size", "fox", [130, 193]],
  ["a body with a weapon and more rows", "knight", [96, 240], { rows: 5 }],
  ["a body with a weapon and longer rows", "knight", [128, 240]],
  ["a weapon", "sword", [128, 192]],
  ["a single frame", "tree", [128, 96], { frameWidth: 128, frameHeight: 96, originX: 64, originY: 90 }],
  ["tiles that came in as one frame", "tiles", [64, 96], { frameHeight: 96, originY: 96 }],
  ["a portrait", "face", [64, 96], {}],
])(
  "lets the record follow a picture that another program has changed: %s",
  (_name, picture, [width, height], expected, cells = [3, 4, 5]) => {
    const { bundle, pictures } = openProject();
    const asset = pictures[picture];
    fitRecords(asset, pictureOf(width, height));
    const record = recordOf(asset);
    expect(record.metadata).toEqual({ ...asset.metadata, ...(expected && { ...expected, width, height }) });
    const { animations } = store().openedProject!.bundle;
    const walk = animations.find(({ assetId }) => assetId === pictures.fox.id)!;
    expect(walk.frames.map(({ frame }) => frame)).toEqual(cells);
    expect(store()).toMatchObject({ dirty: false, historyPast: [] });
    if (!expected) return expect(store().openedProject!.bundle).toBe(bundle);
    // Whoever still has the record of before changes nothing any more.
    fitRecords(asset, pictureOf(9, 9));
    expect(recordOf(asset)).toBe(record);
  },
);
