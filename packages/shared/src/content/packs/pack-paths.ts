/** Folder of a pack's files inside the editor's templates folder. */
export const packAssetRoot = (packId: string) => `genre-packs/${packId}`;

/** Prefix of a character's clip ids. */
export const packCharacterSlug = (packId: string, characterId: string) => `${packId}-${characterId}`;
export const packCharacterSheetAssetId = (packId: string, characterId: string) =>
  `asset-sprite-${packCharacterSlug(packId, characterId)}`;
export const packCharacterSheetPath = (packId: string, characterId: string) =>
  `assets/sprites/${packCharacterSlug(packId, characterId)}.png`;
export const packCharacterPortraitAssetId = (packId: string, characterId: string) =>
  `asset-portrait-${packCharacterSlug(packId, characterId)}`;
export const packCharacterPortraitPath = (packId: string, characterId: string) =>
  `assets/portraits/${packCharacterSlug(packId, characterId)}.png`;

/** Prefix of a creature's clip ids. */
export const packCreatureSlug = (packId: string, creatureId: string) => `${packId}-creature-${creatureId}`;
export const packCreatureSheetAssetId = (packId: string, creatureId: string) =>
  `asset-sprite-${packCreatureSlug(packId, creatureId)}`;
export const packCreatureSheetPath = (packId: string, creatureId: string) =>
  `assets/sprites/${packCreatureSlug(packId, creatureId)}.png`;

/** Ids of icons and objects start with their pack's id: "fantasy-oak-door". */
export const iconAssetId = (iconId: string) => `asset-icon-${iconId}`;
export const objectAssetId = (objectId: string) => `asset-object-${objectId}`;

export const tilesetAssetId = (tilesetId: string) => `asset-${tilesetId}`;
export const tilesetAssetPath = (tilesetId: string) =>
  `assets/tilesets/${tilesetId.replace(/^tileset-/, "")}.png`;

export const iconAssetPath = (iconId: string) => `assets/icons/${iconId}.png`;
export const objectAssetPath = (objectId: string) => `assets/sprites/${objectId}.png`;

export const themeId = (slug: string) => `theme-${slug}`;
export const themeAssetId = (slug: string, piece: string) => `asset-gui-${slug}-${piece}`;
export const themeAssetPath = (slug: string, piece: string) =>
  `assets/${piece === "title" ? "backgrounds" : "gui"}/${slug}-${piece}.png`;

export const battleBackgroundAssetId = (packId: string, place: string) =>
  `asset-background-${packId}-${place}`;
export const battleBackgroundPath = (assetId: string) =>
  `assets/backgrounds/${assetId.replace("asset-background-", "")}.png`;
