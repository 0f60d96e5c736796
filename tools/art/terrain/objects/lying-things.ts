import { Surface } from "../surface";

/**
 * A piece whose upper cells are flat and can be used separately, because characters can walk over them. Its lowest
 * row is a heap that blocks, repeated for wide pieces.
 */
export function beforeHeap(
  width: number,
  height: number,
  heap: Surface,
  draw: (floor: Surface) => void,
): Surface {
  const result = new Surface(width, height);
  draw(result);
  const heaps = Math.ceil(width / heap.w);
  for (let at = 0; at < heaps; at++) {
    result.blit(heap, Math.round((at * (width - heap.w)) / Math.max(1, heaps - 1)), height - heap.h);
  }
  return result;
}

/** An object on the floor with an outline. */
export function dropped(floor: Surface, draw: (thing: Surface) => void): void {
  const thing = new Surface(floor.w, floor.h);
  draw(thing);
  floor.blit(thing.outline({ lit: 2 }), 0, 0);
}
