import { fork } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { writeContactSheet } from "./contact-sheet";
import { type PictureFacts, pictureTablePath, writePictureTable } from "./shipped-picture";

/** Every picture of a family by asset id, drawn when it is asked for. */
export type PictureFamily = Readonly<Record<string, () => ImageBuffer>>;

/** Others may be working on this machine. */
const PROCESSES = 3;
const WORKER = fileURLToPath(new URL("./picture-worker.ts", import.meta.url));

interface DrawnPicture {
  readonly id: string;
  readonly facts: PictureFacts;
}

/** Draws the named pictures side by side; each process takes the next one as soon as it is free. */
async function drawAll(familyModule: string, ids: readonly string[]): Promise<Record<string, PictureFacts>> {
  const facts: Record<string, PictureFacts> = {};
  const waiting = [...ids];
  const work = () =>
    new Promise<void>((resolve, reject) => {
      const child = fork(WORKER, [familyModule], { execArgv: ["--import", "tsx"] });
      const next = () => {
        const id = waiting.shift();
        if (id === undefined) child.disconnect();
        else child.send(id);
      };
      child.on("message", (drawn: DrawnPicture) => {
        facts[drawn.id] = drawn.facts;
        next();
      });
      child.on("exit", (code) =>
        code === 0 ? resolve() : reject(new Error(`Drawing stopped with code ${code}.`)),
      );
      next();
    });
  await Promise.all(Array.from({ length: Math.min(PROCESSES, ids.length) }, work));
  return facts;
}

/**
 * Draws a family's pictures and writes the table that its records are made from.
 * With words given, only pictures whose id holds one of them are drawn, and the rest of the table stays.
 */
export async function drawFamily(
  name: string,
  familyModule: string,
  words: readonly string[] = [],
): Promise<number> {
  const { PICTURES }: { PICTURES: PictureFamily } = await import(familyModule);
  const all = Object.keys(PICTURES);
  const ids = words.length === 0 ? all : all.filter((id) => words.some((word) => id.includes(word)));
  if (ids.length === 0) return 0;
  const table = pictureTablePath(name);
  const kept: Record<string, PictureFacts> =
    words.length > 0 && existsSync(table) ? JSON.parse(readFileSync(table, "utf8")) : {};
  const facts = { ...kept, ...(await drawAll(familyModule, ids)) };
  writePictureTable(name, Object.fromEntries(Object.entries(facts).filter(([id]) => all.includes(id))));
  writeContactSheet(name, ids);
  return ids.length;
}
