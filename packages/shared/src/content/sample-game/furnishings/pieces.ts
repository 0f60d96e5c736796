/**
 * Furniture and wall decorations of the sample game, in addition to the stamps of the starter tilesets. All pieces
 * are on one sheet, in this order. `width` is the number of cells. Pieces of one or two cells extend to the right
 * from the event's cell; wider pieces are centered on it. `deep` pieces also cover the cells behind. Characters can
 * walk over `flat` pieces.
 */
export const FURNISHINGS = {
  window: { width: 1 },
  "wall-shelf": { width: 2 },
  "coat-hooks": { width: 2 },
  wardrobe: { width: 2 },
  stove: { width: 2 },
  armchair: { width: 2 },
  "supper-table": { width: 3 },
  "pamphlet-table": { width: 1 },
  "shop-front": { width: 3 },
  "jar-rack": { width: 2 },
  "tool-shelves": { width: 2 },
  "hanging-food": { width: 2 },
  "ration-table": { width: 3 },
  "aid-counter": { width: 3 },
  chart: { width: 1 },
  "folding-screen": { width: 2 },
  "drying-herbs": { width: 2 },
  "wash-stand": { width: 1 },
  "planning-board": { width: 3 },
  "honor-tablet": { width: 3 },
  "wall-banner": { width: 1 },
  bench: { width: 3 },
  lectern: { width: 1 },
  "quenching-trough": { width: 2 },
  grindstone: { width: 1 },
  "coal-heap": { width: 2 },
  "work-bench": { width: 3 },
  "armor-stand": { width: 1 },
  "watch-book": { width: 1 },
  "relief-shelf": { width: 3, deep: true },
  "wall-chains": { width: 1 },
  "fallen-spears": { width: 3 },
  "torn-banner": { width: 1 },
  "wall-crest": { width: 1 },
  "name-niche": { width: 3 },
  "produce-bins": { width: 3 },
  "way-out": { width: 1 },
  "open-grave": { width: 2 },
  "spiked-logs": { width: 2 },
  "supply-cache": { width: 3 },
  "scout-banner": { width: 1 },
  tomb: { width: 2, deep: true },
  "faded-notice": { width: 1 },
  "house-door": { width: 1 },
  toadstools: { width: 1 },
  "wild-herbs": { width: 1 },
  "turnip-bed": { width: 2, deep: true, flat: true },
} as const satisfies Readonly<Record<string, { width: 1 | 2 | 3; deep?: true; flat?: true }>>;

export type Furnishing = keyof typeof FURNISHINGS;

export const FURNISHING_NAMES = Object.keys(FURNISHINGS) as Furnishing[];
