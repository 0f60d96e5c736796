import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AssetLoader } from "./asset-loader";
import { FileRequests } from "./file-requests";

const sound = createSmallProject().assets.find(({ type }) => type === "audio")!;
/** The game's own page, which the game requests to check whether it is offline. */
const PAGE = "";
const named = (...ids: string[]): Asset[] => ids.map((id) => ({ ...sound, id }));

/** Ids of the requested files. */
let requested: string[];
let added: string[];
/** The network's responses by address. Other requests stay pending until a test calls their `answerNow`. */
let answers: Record<string, () => Promise<Response>>;
let answerNow: Record<string, () => void>;

beforeEach(() => {
  vi.useFakeTimers();
  requested = [];
  added = [];
  answers = {};
  answerNow = {};
  vi.stubGlobal("fetch", (id: string) => {
    requested.push(id);
    const answer = answers[id];
    if (answer) return answer();
    return new Promise((resolve) => {
      answerNow[id] = () => resolve(new Response("sound"));
    });
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const createLoader = () => new AssetLoader(new FileRequests(({ id }) => id), ({ id }) => void added.push(id));
const there = async () => new Response("sound");
const disconnects = () => Promise.reject(new TypeError("The line is down."));
const refuses = (status: number) => async () => new Response("", { status });
const settle = () => vi.advanceTimersByTimeAsync(0);

it("shares pending requests, fetches each file once and reports progress", async () => {
  const loader = createLoader();
  const [hero, tree] = named("hero", "tree");
  void loader.preload([hero!]);
  await settle();
  const shares: number[] = [];
  const onArrival = vi.fn();
  void loader.need([hero!, tree!], (share) => shares.push(share))!.then(onArrival);
  await settle();
  expect(requested).toEqual(["hero", "tree"]);
  answerNow.tree!();
  await settle();
  expect([shares, onArrival.mock.calls.length]).toEqual([[0.5], 0]);
  answerNow.hero!();
  await settle();
  expect([shares, onArrival.mock.calls.length]).toEqual([[0.5, 1], 1]);
  expect(loader.need([hero!, tree!], () => {})).toBeUndefined();
});

it("preloads in order with a concurrency limit, until another order replaces it", async () => {
  const loader = createLoader();
  const first = loader.preload(named("1", "2", "3", "4", "5", "6", "7"));
  await settle();
  expect(requested).toEqual(["1", "2", "3", "4"]);
  answerNow["2"]!();
  await vi.advanceTimersByTimeAsync(1);
  expect(requested.slice(4)).toEqual(["5"]);
  answers = { far: there, farther: there };
  const second = loader.preload(named("far", "farther"));
  for (const answer of Object.values(answerNow)) answer();
  await vi.advanceTimersByTimeAsync(1);
  expect(requested.slice(5)).toEqual(["far", "farther"]);
  expect([await first, await second]).toEqual([false, true]);
});

it.each([
  ["offline", disconnects],
  ["the server is overloaded", refuses(503)],
])("retries while %s, and continues soon afterwards", async (_case, fails) => {
  const loader = createLoader();
  const [hero] = named("hero");
  Object.assign(answers, { hero: fails, [PAGE]: fails });
  const onArrival = vi.fn();
  void loader.need([hero!], () => {})!.then(onArrival);
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  expect([onArrival.mock.calls, loader.isSettled(hero!)]).toEqual([[], false]);
  Object.assign(answers, { hero: there, [PAGE]: there });
  await vi.advanceTimersByTimeAsync(2000);
  expect([onArrival.mock.calls.length, loader.isThere(hero!)]).toEqual([1, true]);
});

it("gives up on a file that fails while online, and doesn't wait for it again", async () => {
  const loader = createLoader();
  const [hero] = named("hero");
  Object.assign(answers, { hero: disconnects, [PAGE]: there });
  const onArrival = vi.fn();
  void loader.need([hero!], () => {})!.then(onArrival);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onArrival).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(onArrival).toHaveBeenCalled();
  expect([loader.isThere(hero!), loader.need([hero!], () => {})]).toEqual([false, undefined]);
});

it("requests a missing file only once", async () => {
  const loader = createLoader();
  const [gone] = named("gone");
  answers.gone = refuses(404);
  await loader.need([gone!], () => {});
  expect(loader.need([gone!], () => {})).toBeUndefined();
  expect([loader.isThere(gone!), loader.isSettled(gone!), requested]).toEqual([false, true, ["gone"]]);
});

it("adds no files and resolves no promises after the game has ended", async () => {
  const loader = createLoader();
  const onArrival = vi.fn();
  void loader.need(named("hero"), () => {})!.then(onArrival);
  void loader.preload(named("1", "2", "3", "4", "5"));
  await settle();
  loader.end();
  for (const answer of Object.values(answerNow)) answer();
  await vi.advanceTimersByTimeAsync(1000);
  expect([added, onArrival.mock.calls, requested]).toEqual([[], [], ["hero", "1", "2", "3", "4"]]);
});
