import type { PictureFamily } from "./picture-family";
import { shipPicture } from "./shipped-picture";

const { PICTURES }: { PICTURES: PictureFamily } = await import(process.argv[2]!);

process.on("message", (id: string) => {
  process.send!({ id, facts: shipPicture(id, PICTURES[id]!()) });
});
