/*
 * Loads a family once, then draws and ships one picture for each asset id received, replying with
 * its facts.
 */
import { loadFamily } from "./load-family";
import { shipPicture } from "./shipped-picture";

const [, , name, module] = process.argv;
const pictures = new Map((await loadFamily(name!, module!)).map((picture) => [picture.assetId, picture]));

process.on("message", (id: string) => {
  const { file, draw } = pictures.get(id)!;
  process.send!({ id, facts: shipPicture(file, draw()) });
});
