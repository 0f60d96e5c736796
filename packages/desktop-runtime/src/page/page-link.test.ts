import { afterEach, expect, test, vi } from "vitest";
import type { PagePiece } from "./messages";
import { connectToHost } from "./page-link";

afterEach(() => vi.unstubAllGlobals());

test("a page that closes right after a long message has not sent it twice", async () => {
  class PretendedReader {
    result = "data:,packed";
    onload = () => {};
    readAsDataURL = () => queueMicrotask(() => this.onload());
  }
  let leave = () => {};
  const pieces: PagePiece[] = [];
  vi.stubGlobal("FileReader", PretendedReader);
  vi.stubGlobal("addEventListener", (_name: string, listener: () => void) => {
    leave = listener;
  });
  vi.stubGlobal("toHost", (text: string) => {
    pieces.push(JSON.parse(text));
    queueMicrotask(leave);
  });
  const link = connectToHost("toHost", "fromHost", () => {});
  link.send({ kind: "invoke", id: "1", channel: "note", args: [["a".repeat(300_000)]] });
  await expect.poll(() => pieces).not.toEqual([]);
  await new Promise((resolve) => setTimeout(resolve));
  expect(pieces.filter(({ last }) => last)).toHaveLength(1);
});
