import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { AssetLoader } from "./asset-loader";
import { FileRequests } from "./file-requests";

const sound = createSmallProject().assets.find(({ type }) => type === "audio")!;
/** The address of the page that the game runs on, as the game requests it. */
const PAGE = "";
const named = (...ids: string[]): Asset[] => ids.map((id) => ({ ...sound, id }));

/** Ids of the requested files. */
let asked: string[];
let takenIn: string[];
/** The network's responses by address. A request without one stays pending until it is added. */
let answers: Record<string, () => Promise<Response>>;
let answerNow: Record<string, () => void>;

beforeEach(() => {
  vi.useFakeTimers();
  asked = [];
  takenIn = [];
  answers = {};
  answerNow = {};
  vi.stubGlobal("fetch", (id: string) => {
    asked.push(id);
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

const createArriving = () =>
  new AssetLoader(new FileRequests(({ id }) => id), ({ id }) => void takenIn.push(id));
const there = async () => new Response("sound");
const breaksOff = () => Promise.reject(new TypeError("The line is down."));
const refuses = (status: number) => async () => new Response("", { status });
const settle = () => vi.advanceTimersByTimeAsync(0);

it("shares pending requests, fetches each file once and reports progress", async () => {
  const arriving = createArriving();
  const [hero, tree] = named("hero", "tree");
  void arriving.bringAll([hero!]);
  await settle();
  const shares: number[] = [];
  const onArrival = vi.fn();
  void arriving.need([hero!, tree!], (share) => shares.push(share))!.then(onArrival);
  await settle();
  expect(asked).toEqual(["hero", "tree"]);
  answerNow.tree!();
  await settle();
  expect([shares, onArrival.mock.calls.length]).toEqual([[0.5], 0]);
  answerNow.hero!();
  await settle();
  expect([shares, onArrival.mock.calls.length]).toEqual([[0.5, 1], 1]);
  expect(arriving.need([hero!, tree!], () => {})).toBeUndefined();
});

it("preloads in order with a concurrency limit, until another order replaces it", async () => {
  const arriving = createArriving();
  const first = arriving.bringAll(named("1", "2", "3", "4", "5", "6", "7"));
  await settle();
  expect(asked).toEqual(["1", "2", "3", "4"]);
  answerNow["2"]!();
  await vi.advanceTimersByTimeAsync(1);
  expect(asked.slice(4)).toEqual(["5"]);
  answers = { far: there, farther: there };
  const second = arriving.bringAll(named("far", "farther"));
  for (const answer of Object.values(answerNow)) answer();
  await vi.advanceTimersByTimeAsync(1);
  expect(asked.slice(5)).toEqual(["far", "farther"]);
  expect([await first, await second]).toEqual([false, true]);
});

it.each([
  ["offline", breaksOff],
  ["the server is overloaded", refuses(503)],
])("retries while %s, and continues soon afterwards", async (_case, fails) => {
  const arriving = createArriving();
  const [hero] = named("hero");
  Object.assign(answers, { hero: fails, [PAGE]: fails });
  const onArrival = vi.fn();
  void arriving.need([hero!], () => {})!.then(onArrival);
  await vi.advanceTimersByTimeAsync(10 * 60_000);
  expect([onArrival.mock.calls, arriving.isSettled(hero!)]).toEqual([[], false]);
  Object.assign(answers, { hero: there, [PAGE]: there });
  await vi.advanceTimersByTimeAsync(2000);
  expect([onArrival.mock.calls.length, arriving.isThere(hero!)]).toEqual([1, true]);
});

it("gives up on a file that fails while online, and doesn't wait for it again", async () => {
  const arriving = createArriving();
  const [hero] = named("hero");
  Object.assign(answers, { hero: breaksOff, [PAGE]: there });
  const onArrival = vi.fn();
  void arriving.need([hero!], () => {})!.then(onArrival);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(onArrival).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(onArrival).toHaveBeenCalled();
  expect([arriving.isThere(hero!), arriving.need([hero!], () => {})]).toEqual([false, undefined]);
});

it("requests a missing file only once", async () => {
  const arriving = createArriving();
  const [gone] = named("gone");
  answers.gone = refuses(404);
  await arriving.need([gone!], () => {});
  expect(arriving.need([gone!], () => {})).toBeUndefined();
  expect([arriving.isThere(gone!), arriving.isSettled(gone!), asked]).toEqual([false, true, ["gone"]]);
});

it("adds no files and resolves no promises after the game has ended", async () => {
  const arriving = createArriving();
  const onArrival = vi.fn();
  void arriving.need(named("hero"), () => {})!.then(onArrival);
  void arriving.bringAll(named("1", "2", "3", "4", "5"));
  await settle();
  arriving.end();
  for (const answer of Object.values(answerNow)) answer();
  await vi.advanceTimersByTimeAsync(1000);
  expect([takenIn, onArrival.mock.calls, asked]).toEqual([[], [], ["hero", "1", "2", "3", "4"]]);
});
