import type { MapEncounter } from "../../../model/maps";
import { audioAssetId, type GenreAudioSpec } from "../../starter/audio/track-plan";
import type { GenreIconSpec, GenreObjectSpec } from "../art-specs";
import {
  battleBackgroundAssetId,
  objectAssetId,
  packCharacterPortraitAssetId,
  packCharacterSheetAssetId,
} from "../pack-paths";
import type { GenreStampThing } from "../world-specs";
import { OBJECT_SHAPES } from "./object-shapes";

/** Creates a pack's interactive objects, people and encounters, and the specs of its icons and objects. */
export function packThings(packId: string) {
  const objectSheet = (objectId: string) => objectAssetId(`${packId}-${objectId}`);
  const castSheet = (characterId: string) => packCharacterSheetAssetId(packId, characterId);

  const portrait = (characterId: string) => packCharacterPortraitAssetId(packId, characterId);

  const battleground = (place: string) => battleBackgroundAssetId(packId, place);

  const thing = (
    id: string,
    name: string,
    role: GenreStampThing["role"],
    object: string,
    extra: Partial<GenreStampThing> = {},
  ): GenreStampThing => ({ id, name, role, spriteAssetId: objectSheet(object), ...extra });

  const person = (id: string, name: string, character: string, text: string): GenreStampThing => ({
    id,
    name,
    role: "person",
    spriteAssetId: castSheet(character),
    portraitAssetId: portrait(character),
    text,
  });

  /** A random encounter that can happen anywhere on a map. */
  const encounter = (troop: string, weight: number): MapEncounter => ({
    troopId: `troop-${packId}-${troop}`,
    weight,
    regionIds: [],
  });

  const icon = (
    group: GenreIconSpec["group"],
    id: string,
    name: string,
    shape: string,
    tint: string,
    motif?: string,
  ): GenreIconSpec => ({ id: `${packId}-${id}`, name, shape, group, tint, ...(motif && { motif }) });

  const object = (
    id: string,
    name: string,
    shape: keyof typeof OBJECT_SHAPES,
    color: string,
    extra: Partial<GenreObjectSpec> = {},
  ): GenreObjectSpec => ({ id: `${packId}-${id}`, name, shape, color, ...OBJECT_SHAPES[shape], ...extra });

  return { objectSheet, castSheet, portrait, battleground, thing, person, encounter, icon, object };
}

/** Returns a function that finds the asset id of a pack's track by its name without the prefix. */
export const packTracks = (packId: string, audio: readonly GenreAudioSpec[]) => (name: string) => {
  const spec = audio.find(({ id }) => id === `${packId}-${name}`);
  if (!spec) throw new Error(`The pack "${packId}" has no track "${name}".`);
  return audioAssetId(spec);
};
