import { expect, it } from "vitest";
import type { PageMessage, PagePiece } from "./messages";
import { PageIntake } from "./page-intake";

it("discards an incomplete message if its page was closed", () => {
  const intake = new PageIntake();
  const accept = (piece: PagePiece) => intake.accept(JSON.stringify(piece));
  const message: PageMessage = { kind: "send", channel: "hello", args: [] };
  expect(accept({ data: "cut off", first: true, last: false, form: "packed" })).toBeUndefined();
  expect(accept({ data: JSON.stringify(message), first: true, last: true, form: "json" })).toEqual(message);
});
