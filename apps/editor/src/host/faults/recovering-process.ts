import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { PaintedSquare } from "../../bridge/operations";
import { ProjectService } from "../project/project-service";

const SIDE = 110;

/**
 * Returns a project whose map has this number as its name and in all cells. Names and cells are in separate files of
 * the recovery copy, so a mix of two copies is noticed.
 */
export function numberedWork(number: number): ProjectBundle {
  const bundle = createSmallProject();
  const map = createMap("Meadow", SIDE, SIDE, undefined, "map-meadow");
  map.name = String(number);
  for (const layer of map.layers) layer.data.fill(number);
  return { ...bundle, maps: [map, ...bundle.maps] };
}

export const numberedSquare = (number: number): PaintedSquare => ({
  sheet: { path: "assets/sprites/hero.png", width: 300, height: 200 },
  x: 0,
  y: 0,
  width: 300,
  height: 200,
  pixels: new Uint8Array(300 * 200 * 4).fill(number % 256),
});

/** Writes recovery copies until the process is killed, and reports each finished one to its parent. */
async function recoverForever(rootPath: string, firstNumber: number): Promise<void> {
  const service = new ProjectService();
  await service.openProject(rootPath);
  for (let number = firstNumber; ; number += 1) {
    await service.writeRecovery(numberedWork(number), rootPath);
    await service.writePaintedSquare(numberedSquare(number), rootPath);
    process.send?.(number);
  }
}

const [rootPath, firstNumber] = process.argv.slice(2);
if (process.send && rootPath !== undefined) await recoverForever(rootPath, Number(firstNumber));
