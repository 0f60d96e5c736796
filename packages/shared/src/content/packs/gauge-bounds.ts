import type { AssetMetadata } from "../../model/assets";

/** The fill area inside a gauge's frame, by pack. The art program draws the frames around it. */
export const GAUGE_BOUNDS: Readonly<Record<string, NonNullable<AssetMetadata["gaugeFillBounds"]>>> = {
  fantasy: { x: 10, y: 2, width: 172, height: 12 },
  "sci-fi": { x: 10, y: 3, width: 172, height: 10 },
  modern: { x: 8, y: 3, width: 176, height: 10 },
  "post-apoc": { x: 14, y: 3, width: 164, height: 10 },
};
