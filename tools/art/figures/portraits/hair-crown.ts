import type { Brush } from "./portrait";
import { blob } from "./shapes";

/** All fringe locks start at one parting: the shine then forms a ring by itself. Locks on the right get none. */
export const crown = ({ card, hair }: Brush, top = 11) =>
  card.shape(
    blob([
      [33, 44],
      [35, 27],
      [48, top + 4],
      [66, top],
      [84, top + 4],
      [95, 28],
      [96, 46],
      [66, 30],
    ]),
    hair,
    { tag: "hair", line: null, shade: (x) => (x > 84 ? 2 : 3) },
  );
