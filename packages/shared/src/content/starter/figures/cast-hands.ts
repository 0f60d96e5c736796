import handPlaces from "../pictures/hands.json";

type Place = readonly [x: number, y: number];

export interface HandPlaces {
  readonly main: Place;
  readonly off: Place;
}

const TABLE: Readonly<Record<string, string>> = handPlaces;

/**
 * Returns the positions of the hands in each frame of a sheet, measured from the feet. For animals, these are the
 * positions of the mouth. The drawing program generates the table.
 */
export function sheetHands(key: string, action: string): readonly HandPlaces[] {
  return TABLE[`${key}-${action}`]!.split(" ").map((cell) => {
    const [mainX = 0, mainY = 0, offX = 0, offY = 0] = cell.split(",").map(Number);
    return { main: [mainX, mainY], off: [offX, offY] };
  });
}
