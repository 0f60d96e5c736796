import { Surface } from "../surface";

/**
 * Creates an object that is flat except for a heap in its lowest row. The heap blocks, and repeats for wide objects.
 * Characters can walk over the upper cells, which authors can also place separately.
 */
export function withHeap(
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

/** Draws an object with an outline on the floor. */
export function drawOnFloor(floor: Surface, draw: (thing: Surface) => void): void {
  const thing = new Surface(floor.w, floor.h);
  draw(thing);
  floor.blit(thing.outline({ lit: 2 }), 0, 0);
}
