/*
 * Combines the picture facts from two JSON files with catalogue and cast descriptions to form the
 * current art records. Pictures without facts are left out, both for the catalogue and for the
 * cast. The results are collected in RENAISSANCE_ART and indexed by id, and currentArtAssets and
 * currentArtClips use that index to update or drop older records. These constants are computed on
 * import and depend on each other, so their order in the module matters. The exported functions
 * return copies of the shared records.
 */
import type { AnimationClip } from "../../../model/animations";
import type { Asset, AssetMetadata } from "../../../model/assets";
import { CURRENT_ART_LICENSE_ID } from "../../original-license";
import { CURRENT_ART_TAGS, originalPicture, type PictureFacts } from "../../original-picture";
import {
  actionWords,
  type CastMember,
  castFrame,
  type FrameSize,
  HERO_WEAPON_ACTIONS,
  ILLUSTRATED_CAST,
  PERSON_FRAME,
  WEAPON_FRAME,
} from "../figures/cast";
import { createCastClips } from "../figures/cast-clips";
import { createWeaponClips } from "../figures/weapon-clips";
import figurePictures from "./figures.json";
import terrainPictures from "./terrain.json";
import { VISUAL_CATALOGUE } from "./visual-catalogue";

/** Metadata that the drawing programs write with the pictures. */
const PICTURES = new Map<string, PictureFacts>(Object.entries({ ...figurePictures, ...terrainPictures }));

/**
 * The origin is centred horizontally and lies 4 pixels above the bottom edge, as in the object
 * frames below.
 */
const PROP_FRAME: FrameSize = { frameWidth: 96, frameHeight: 96, originX: 48, originY: 92 };
const OBJECT_FRAMES: Readonly<Record<string, FrameSize>> = {
  "asset-object-chest": { frameWidth: 48, frameHeight: 48, originX: 24, originY: 44 },
  "asset-object-door": { frameWidth: 48, frameHeight: 64, originX: 24, originY: 60 },
  "asset-object-save-point": { frameWidth: 48, frameHeight: 64, originX: 24, originY: 60 },
  "asset-object-torch": { frameWidth: 32, frameHeight: 48, originX: 16, originY: 44 },
};

/**
 * The id checks come before the role check, because a prop or object with the role "sprite-sheet"
 * would otherwise get the person frame. Undefined means a single picture without a grid.
 */
function frameOf({ id, metadata }: Asset): Partial<FrameSize> | undefined {
  if (id.startsWith("asset-prop-")) return PROP_FRAME;
  if (OBJECT_FRAMES[id]) return OBJECT_FRAMES[id];
  if (metadata.role === "sprite-sheet") return PERSON_FRAME;
  if (metadata.frameWidth === undefined) return undefined;
  // Keeps the catalogue's frame size but gives no origin, hence the partial type.
  return { frameWidth: metadata.frameWidth, frameHeight: metadata.frameHeight };
}

/**
 * The grid is computed from the size of the current drawing, not the catalogue's size. The
 * division is not rounded, so a drawing must be a whole multiple of its frame: 768 pixels at 96
 * per frame give 8 columns.
 */
function gridMetadata({ width, height }: PictureFacts, frame: Partial<FrameSize> | undefined): AssetMetadata {
  if (!frame?.frameWidth || !frame.frameHeight) return {};
  return { ...frame, columns: width / frame.frameWidth, rows: height / frame.frameHeight };
}

/**
 * Only a leading "asset-" is removed: "asset-sprite-villager-1" becomes
 * "assets/renaissance/sprite-villager-1.png".
 */
const picturePath = (id: string) => `assets/renaissance/${id.replace(/^asset-/, "")}.png`;

function catalogueAssets(): Asset[] {
  return VISUAL_CATALOGUE.flatMap((asset) => {
    const facts = PICTURES.get(asset.id);
    if (!facts) return [];
    // Only these five fields survive from the old metadata. Size, grid and origin are rebuilt, so
    // values of the earlier picture cannot remain beside the new drawing.
    const { pixelArt, mimeType, transparentExpected, uniformColorAllowed, role } = asset.metadata;
    return {
      ...asset,
      path: picturePath(asset.id),
      tags: [...asset.tags, ...CURRENT_ART_TAGS],
      metadata: {
        ...facts,
        ...gridMetadata(facts, frameOf(asset)),
        mimeType,
        pixelArt,
        transparentExpected,
        uniformColorAllowed,
        licenseId: CURRENT_ART_LICENSE_ID,
        role,
      },
    };
  });
}

interface CastPicture {
  readonly id: string;
  readonly name: string;
  readonly category: Asset["category"];
  readonly role: NonNullable<AssetMetadata["role"]>;
  readonly tags: readonly string[];
  /**
   * Left out for portraits and arrows, which then get no grid metadata.
   */
  readonly frame?: FrameSize;
}

/**
 * Returns a list of one or none, so that callers can use flatMap to skip pictures without facts.
 */
function castAsset({ id, name, category, role, tags, frame }: CastPicture): Asset[] {
  const facts = PICTURES.get(id);
  if (!facts) return [];
  const file = { id, name, category, path: picturePath(id) };
  return [
    originalPicture(
      { ...file, tags: [...tags, "starter-art", ...CURRENT_ART_TAGS] },
      {
        ...facts,
        ...gridMetadata(facts, frame),
        transparentExpected: role !== "portrait",
        licenseId: CURRENT_ART_LICENSE_ID,
        role,
      },
    ),
  ];
}

const bodySheetId = (key: string, action: string) => `asset-sprite-${key}-${action}`;
/**
 * Portrait ids use hyphens where cast keys use underscores: "grave_warden" gives
 * "asset-portrait-grave-warden". Body sheet ids keep the key unchanged.
 */
const castPortraitId = (key: string) => `asset-portrait-${key.replaceAll("_", "-")}`;

const bodySheets = ({ key, name, actions }: CastMember): Asset[] =>
  Object.keys(actions).flatMap((action) =>
    castAsset({
      id: bodySheetId(key, action),
      name: `${name} ${actionWords(action)} body sheet`,
      category: "sprites",
      role: "sprite-sheet",
      tags: [key, action],
      frame: castFrame(key),
    }),
  );

/**
 * Each key must exist in ILLUSTRATED_CAST. An unknown one makes the name lookup fail while the
 * module loads.
 */
const castPortraits = (): Asset[] =>
  ["tobble", "lyra", "mateo", "nadia", "orin", "rosa", "grave_warden"].flatMap((key) =>
    castAsset({
      id: castPortraitId(key),
      name: `${ILLUSTRATED_CAST.find((member) => member.key === key)!.name} Portrait`,
      category: "portraits",
      role: "portrait",
      tags: ["portrait", key],
    }),
  );

const arrows = (): Asset[] =>
  [
    ["arrow", "Arrow"],
    ["fire-arrow", "Fire Arrow"],
  ].flatMap(([key, name]) =>
    castAsset({
      id: `asset-projectile-${key}`,
      name: name!,
      category: "animations",
      role: "projectile",
      tags: ["projectile", key!],
    }),
  );

/**
 * The id has to equal the assetId that createWeaponClips writes, because
 * createProductionPackAssets finds these sheets through their clips.
 */
const weaponSheets = (): Asset[] =>
  HERO_WEAPON_ACTIONS.flatMap(({ weapon, action }) =>
    castAsset({
      id: `asset-sprite-tobble-${weapon}`,
      name: `Tobble ${actionWords(action)} Sheet`,
      category: "sprites",
      role: "sprite-sheet",
      tags: ["tobble", weapon],
      frame: WEAPON_FRAME,
    }),
  );

/** The cast's pictures: sheets by character, then portraits and arrows. */
const CAST_ASSETS: readonly Asset[] = [
  ...ILLUSTRATED_CAST.flatMap(bodySheets),
  ...castPortraits(),
  ...arrows(),
];

/** The current drawings of the starter art, and the clips for the hero's long weapons. */
export const RENAISSANCE_ART: {
  readonly assets: readonly Asset[];
  readonly clips: readonly AnimationClip[];
} = {
  assets: [...catalogueAssets(), ...CAST_ASSETS, ...weaponSheets()],
  clips: createWeaponClips(),
};

/**
 * If two records had the same id, the later one would win.
 */
const assetsById = new Map(RENAISSANCE_ART.assets.map((asset) => [asset.id, asset]));

/** Replaces pictures with their current drawings. Removes pictures that have none. */
export const currentArtAssets = (assets: readonly Asset[]): Asset[] =>
  assets.flatMap((asset) => {
    // The id lookup comes first. Only when it finds nothing does the type decide: an image is
    // removed, anything else is kept as it is.
    const current = assetsById.get(asset.id) ?? (asset.type === "image" ? undefined : asset);
    return current ? [structuredClone(current)] : [];
  });

/**
 * Keeps the clips whose sheet has a current drawing. Removes overlays, because the current characters are drawn with
 * their weapons.
 */
export const currentArtClips = (clips: readonly AnimationClip[]): AnimationClip[] =>
  clips
    .filter((clip) => assetsById.has(clip.assetId))
    .map((clip) => {
      // Clones first, so the caller's clip stays unchanged, and takes the overlays key out
      // completely.
      const { overlays: _retired, ...kept } = structuredClone(clip);
      const tags = kept.tags.filter((tag) => tag !== "production-pack");
      // The set removes repeated tags and keeps the first position of each; "renaissance" goes
      // last unless it is already there.
      return { ...kept, tags: [...new Set([...tags, "renaissance"])] };
    });

/** The pictures of the starter library in their current drawings. Shared: copy a record before changing it. */
export const STARTER_VISUAL_ASSETS: readonly Asset[] = currentArtAssets(VISUAL_CATALOGUE);

/** The illustrated cast: sheets, portraits and arrows, and the sheets for long weapons. */
export function createProductionPackAssets(): Asset[] {
  const known = new Set(CAST_ASSETS.map(({ id }) => id));
  const used = new Set(RENAISSANCE_ART.clips.map(({ assetId }) => assetId));
  // Adds sheets that the weapon clips use and the cast list lacks, which excludes the rest of the
  // catalogue pictures and avoids duplicates.
  const added = RENAISSANCE_ART.assets.filter(({ id }) => used.has(id) && !known.has(id));
  return structuredClone([...CAST_ASSETS, ...added]);
}

/**
 * The weapon clips are cloned because they are built once on import and shared.
 */
export const createProductionPackClips = (): AnimationClip[] => [
  ...createCastClips(),
  ...structuredClone(RENAISSANCE_ART.clips),
];
