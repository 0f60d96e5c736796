import { existsSync } from "node:fs";
import { join } from "node:path";

/** The page of the game that lies in the application folder. */
export function findPayloadPage(applicationFolder, payloadDirectory) {
  const page = join(applicationFolder, payloadDirectory, "index.html");
  if (!existsSync(page)) throw new Error(`The game's files are missing: there is no ${page}.`);
  return page;
}
