import { existsSync } from "node:fs";
import { join } from "node:path";

/** Returns the path of the game's page in the application folder. Throws if it is missing. */
export function findPayloadPage(applicationFolder, payloadDirectory) {
  const page = join(applicationFolder, payloadDirectory, "index.html");
  if (!existsSync(page)) throw new Error(`The game's files are missing: there is no ${page}.`);
  return page;
}
