/*
 * Turns a genre pack into finished project records such as assets, clips, tilesets, maps and
 * audio. The generator does the work in slices, and expandGenrePack runs it to the end in one go.
 * Tilesets are planned first, because both the world and the assets are built from those plans.
 * The parts are frozen before the result enters a cache keyed by the pack object, so later calls
 * share them.
 */
import type { AnimationClip } from "../../model/animations";
import type { Asset } from "../../model/assets";
import type { AudioEntry } from "../../model/audio";
import { deepFreeze } from "../../model/deep-freeze";
import type { GuiLayout } from "../../model/gui";
import type { MapStamp } from "../../model/map-stamps";
import type { GameMap } from "../../model/maps";
import { runSync, type SlicedWork } from "../../model/sliced-work";
import type { Tileset } from "../../model/tilesets";
import type { VisualTheme } from "../../model/visual-theme";
import { creatureClips } from "../designs/creatures/creature-clips";
import { characterClips } from "../designs/people/character-clips";
import { audioEntryFor, planGenreAudio } from "../starter/audio/track-plan";
import { withFinishedClips } from "./finished-art";
import { packAssets } from "./pack-assets";
import {
  packCharacterSheetAssetId,
  packCharacterSlug,
  packCreatureSheetAssetId,
  packCreatureSlug,
} from "./pack-paths";
import type { GenrePack } from "./pack-record";
import { objectClips, planGenreObject } from "./planning/objects";
import { planGenreTheme } from "./planning/theme";
import { packTilesetPlans, planPackWorld } from "./planning/world";

/** The project records that a pack contributes. Frozen, because all callers share the same records. */
export interface GenrePackContribution {
  assets: Asset[];
  animations: AnimationClip[];
  tilesets: Tileset[];
  mapStamps: MapStamp[];
  maps: GameMap[];
  database: GenrePack["database"];
  visualTheme?: VisualTheme;
  audio: AudioEntry[];
  gui: GuiLayout[];
}

/**
 * Keyed by object identity, so two packs with equal content are expanded separately.
 */
const expanded = new WeakMap<GenrePack, GenrePackContribution>();

interface ExpandOptions {
  /** Uses the clips made for finished sheets instead of those generated from a design. */
  animationOverrides?: boolean;
}

export function expandGenrePack(
  pack: GenrePack,
  { animationOverrides = true }: ExpandOptions = {},
): GenrePackContribution {
  const contribution = runSync(expandInSteps(pack));
  // Without overrides, a shallow copy gets newly built clips, while its other parts are still the
  // shared frozen ones.
  return animationOverrides ? contribution : { ...contribution, animations: [...clipsOf(pack)].flat() };
}

/** Expands a pack in slices, so that the page stays responsive. The result is cached. */
export function* expandInSteps(pack: GenrePack): SlicedWork<GenrePackContribution> {
  const known = expanded.get(pack);
  if (known) return known;
  const tilesetPlans = packTilesetPlans(pack);
  yield;
  const world = yield* planPackWorld(pack, tilesetPlans);
  const assets = packAssets(pack, tilesetPlans);
  const animations: AnimationClip[] = [];
  for (const clips of clipsOf(pack)) {
    animations.push(...clips);
    yield;
  }
  // A ready theme wins over a theme spec. With neither, the value is undefined and the property is
  // left out below.
  const visualTheme = pack.visualTheme ?? (pack.themeSpec && planGenreTheme(pack.themeSpec).theme);
  // Records taken straight from the pack are cloned, because the freeze below would otherwise
  // reach the pack's own data.
  const contribution: GenrePackContribution = {
    assets,
    animations: withFinishedClips(animations, assets),
    tilesets: [
      ...structuredClone(pack.tilesets),
      ...[...tilesetPlans.values()].map(({ tileset }) => tileset),
    ],
    mapStamps: world.stamps,
    maps: [...structuredClone(pack.maps), ...world.maps.map(({ map }) => map)],
    database: structuredClone(pack.database),
    ...(visualTheme && { visualTheme: structuredClone(visualTheme) }),
    audio: [
      ...structuredClone(pack.audio),
      ...pack.audioSpecs.map((spec) => audioEntryFor(planGenreAudio(spec))),
    ],
    gui: structuredClone(pack.gui),
  };
  for (const part of Object.values(contribution)) {
    deepFreeze(part);
    yield;
  }
  // Stored only after the last freeze, so a run that is abandoned halfway leaves nothing in the
  // cache.
  expanded.set(pack, contribution);
  return contribution;
}

/**
 * Yields clips in batches, so that the caller can pause between them: the pack's own clips, one
 * batch for its objects, then one for each character and each creature. A pack with 15 characters
 * and no creatures gives 2 + 15 = 17 batches.
 */
function* clipsOf({ id: packId, ...pack }: GenrePack): Generator<AnimationClip[]> {
  yield structuredClone(pack.animations);
  yield pack.objectSpecs.flatMap((spec) => objectClips(planGenreObject(spec)));
  for (const { id, name, design } of pack.characters) {
    const assetId = packCharacterSheetAssetId(packId, id);
    yield characterClips({ design, assetId, slug: packCharacterSlug(packId, id), name });
  }
  for (const { id, name, design } of pack.creatures) {
    const assetId = packCreatureSheetAssetId(packId, id);
    yield creatureClips({ design, assetId, slug: packCreatureSlug(packId, id), name });
  }
}
