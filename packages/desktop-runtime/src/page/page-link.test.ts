import { afterEach, expect, test, vi } from "vitest";
import type { PagePiece } from "./messages";
import { connectToHost } from "./page-link";

afterEach(() => vi.unstubAllGlobals());

const readerOf = (result: string) =>
  class PretendedReader {
    result = result;
    onload = () => {};
    readAsDataURL = () => queueMicrotask(() => this.onload());
  };

test("reports a failure if a message is longer than the browser's text limit", async () => {
  vi.stubGlobal("FileReader", readerOf(""));
  vi.stubGlobal("addEventListener", () => {});
  vi.stubGlobal("toHost", () => {});
  const onMessage = vi.fn();
  const link = connectToHost("toHost", "fromBusyHost", onMessage);
  link.send({ kind: "invoke", id: "1", channel: "note", args: [["a".repeat(300_000)]] });
  await expect
    .poll(() => onMessage.mock.calls)
    .toEqual([[expect.objectContaining({ kind: "failure", id: "1" })]]);
});

test("a page that closes right after a long message doesn't send it twice", async () => {
  let leave = () => {};
  const pieces: PagePiece[] = [];
  vi.stubGlobal("FileReader", readerOf("data:,packed"));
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
