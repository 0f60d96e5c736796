import { Surface } from "../surface";

/**
 * A piece whose upper cells lie flat and go alone, so that one can step over them. Its lowest row is a heap that nobody
 * gets through; it is repeated before wide things.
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

/** A thing of its own on the floor, with the line around it. */
export function dropped(floor: Surface, draw: (thing: Surface) => void): void {
  const thing = new Surface(floor.w, floor.h);
  draw(thing);
  floor.blit(thing.outline({ lit: 2 }), 0, 0);
}
