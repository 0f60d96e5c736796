import type { Asset } from "../../model/assets";
import { creatureSheetAsset } from "../designs/creatures/creature-clips";
import { characterPortraitAsset, characterSheetAsset } from "../designs/people/generated-assets";
import { characterSheetLayout } from "../designs/people/generated-sheet";
import { originalPicture } from "../original-picture";
import { audioAssetFor, audioAssetPath, planGenreAudio } from "../starter/audio/track-plan";
import { finishedAsset } from "./finished-art";
import {
  battleBackgroundPath,
  iconAssetPath,
  objectAssetPath,
  packCharacterPortraitAssetId,
  packCharacterPortraitPath,
  packCharacterSheetAssetId,
  packCharacterSheetPath,
  packCreatureSheetAssetId,
  packCreatureSheetPath,
  themeAssetPath,
  tilesetAssetPath,
} from "./pack-paths";
import type { GenrePack, GenrePackCharacter, GenrePackCreature } from "./pack-record";
import { iconAssetFor, planGenreIcon } from "./planning/icons";
import { objectAssetFor, planGenreObject } from "./planning/objects";
import { planGenreTheme, themeAssetFor } from "./planning/theme";
import { tilesetAssetFor } from "./planning/tilesets";
import { packTilesetPlans, type TilesetPlans } from "./planning/world";

/** Asset records for all files of a pack. */
export function packAssets(pack: GenrePack, tilesetPlans: TilesetPlans): Asset[] {
  const tagged = (asset: Asset, ...tags: string[]): Asset => ({
    ...asset,
    tags: ["genre-pack", pack.id, ...tags],
  });
  const theme = pack.themeSpec && planGenreTheme(pack.themeSpec);
  return [
    ...structuredClone(pack.assets),
    ...pack.tilesetSpecs.map(({ id }) =>
      tagged(tilesetAssetFor(tilesetPlans.get(id)!, tilesetAssetPath(id)), "tileset"),
    ),
    ...pack.iconSpecs.map((spec) =>
      tagged(
        iconAssetFor(planGenreIcon(spec), iconAssetPath(spec.id)),
        "icon",
        spec.group,
        ...(spec.tags ?? []),
      ),
    ),
    ...(theme?.pieces ?? []).map(({ piece }) =>
      tagged(themeAssetFor(theme!, piece, themeAssetPath(theme!.spec.id, piece)), "gui", "theme"),
    ),
    ...battlegroundsOf(pack).map((asset) => tagged(asset, "background")),
    ...pack.audioSpecs.map((spec) =>
      tagged(
        audioAssetFor(planGenreAudio(spec), audioAssetPath(spec)),
        "audio",
        spec.kind,
        ...(spec.tags ?? []),
      ),
    ),
    ...pack.objectSpecs.map((spec) =>
      tagged(objectAssetFor(planGenreObject(spec), objectAssetPath(spec.id)), "object", ...(spec.tags ?? [])),
    ),
    ...pack.characters.flatMap((character) =>
      characterAssets(pack.id, character).map((asset) => tagged(asset, ...character.tags)),
    ),
    ...pack.creatures.map((creature) =>
      tagged(creatureAsset(pack.id, creature), "creature", ...creature.tags),
    ),
  ].map(finishedAsset);
}

/** The battle backgrounds of a pack's maps. Several maps may share one. */
const battlegroundsOf = ({ mapSpecs }: GenrePack): Asset[] => {
  const named = new Map(
    mapSpecs.flatMap(({ battleBackground, name }) =>
      battleBackground ? [[battleBackground, name] as const] : [],
    ),
  );
  return [...named].map(([id, name]) =>
    originalPicture(
      {
        id,
        name: `${name} Battle Background`,
        category: "backgrounds",
        path: battleBackgroundPath(id),
        tags: [],
      },
      { width: 640, height: 360, transparentExpected: false, role: "background" },
    ),
  );
};

function characterAssets(packId: string, { id, name, portrait }: GenrePackCharacter): Asset[] {
  const sheet = characterSheetAsset({
    id: packCharacterSheetAssetId(packId, id),
    name: `${name} Sprite Sheet`,
    path: packCharacterSheetPath(packId, id),
    layout: characterSheetLayout(),
  });
  if (!portrait) return [sheet];
  return [
    sheet,
    characterPortraitAsset({
      id: packCharacterPortraitAssetId(packId, id),
      name: `${name} Portrait`,
      path: packCharacterPortraitPath(packId, id),
    }),
  ];
}

const creatureAsset = (packId: string, { id, name, design }: GenrePackCreature): Asset =>
  creatureSheetAsset({
    id: packCreatureSheetAssetId(packId, id),
    name: `${name} Sprite Sheet`,
    path: packCreatureSheetPath(packId, id),
    layout: characterSheetLayout(),
    body: design.body,
  });

/** Returns the paths of the files that a pack ships. They are the same in the project and in the pack's folder. */
export const packAssetFiles = (pack: GenrePack): string[] =>
  packAssets(pack, packTilesetPlans(pack))
    .map(({ path }) => path.replaceAll("\\", "/"))
    .filter((path) => path.startsWith("assets/"));
