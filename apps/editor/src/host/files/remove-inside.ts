import { rm } from "node:fs/promises";
import path from "node:path";
import { findLinkOut } from "./contained-path";

/** Deletes a file or a folder of a project, but nothing to which a link leads: anyone can have put it there. */
export async function removeInside(rootPath: string, place: string): Promise<void> {
  if (await findLinkOut(rootPath, path.dirname(place))) return;
  await rm(place, { recursive: true, force: true });
}
