import { setImmediate as settled } from "node:timers/promises";
import { afterEach, expect, it, vi } from "vitest";
import { fetchEarly, readSound } from "./read-sound";

afterEach(() => vi.unstubAllGlobals());

it("reads a sound when the game begins, though the network was away while the title showed", async () => {
  const context = { decodeAudioData: async (bytes: ArrayBuffer) => bytes } as unknown as BaseAudioContext;
  const request = vi.fn(async () => Promise.reject<Response>(new TypeError("Failed to fetch")));
  vi.stubGlobal("fetch", request);
  fetchEarly("bell.ogg");
  await settled();
  request.mockImplementation(async () => new Response("bell"));
  expect(await readSound(context, "bell.ogg")).toHaveProperty("byteLength", 4);

  fetchEarly("bell.ogg");
  request.mockClear();
  await readSound(context, "bell.ogg");
  expect(request).not.toHaveBeenCalled();
});
