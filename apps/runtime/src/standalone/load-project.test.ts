import { gzipSync } from "node:zlib";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { titleRecords } from "./title-records";
import { writtenRecords } from "./write-records";

const RECORDS = "./game/project-bundle.json";
const SLOW_SCRIPT = {
  transferSize: 9,
  encodedBodySize: 9,
  decodedBodySize: 9,
  responseStart: 0,
  responseEnd: 900,
};

type Files = Record<string, string | Uint8Array>;

beforeEach(() => {
  vi.resetModules();
  vi.stubGlobal("document", { baseURI: "https://games.example/", fonts: { load: async () => [] } });
  vi.spyOn(performance, "getEntriesByName").mockReturnValue([SLOW_SCRIPT as PerformanceResourceTiming]);
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function buildCalled(gameTitle: string): Files {
  const bundle = createSmallProject();
  bundle.manifest.gameTitle = gameTitle;
  const records = [...writtenRecords(bundle)].join("");
  return {
    "./runtime-config.json": JSON.stringify({ projectUrl: RECORDS }),
    "./game/title.json": JSON.stringify({
      ...titleRecords(bundle),
      projectBytes: records.length,
      builtAt: gameTitle,
    }),
    [RECORDS]: records,
    [`${RECORDS}.gz`]: gzipSync(records),
  };
}

/** Loads a game over a slow connection and returns its title. */
async function loadedTitle(answer: (url: string, cache?: RequestCache) => Response): Promise<string> {
  vi.stubGlobal("fetch", async (url: string, { cache }: RequestInit = {}) => answer(url, cache));
  const { loadRecords, loadTitle } = await import("./load-project");
  const { manifest } = await loadRecords(await loadTitle());
  return manifest.gameTitle;
}

const answerWith = (body: string | Uint8Array) =>
  new Response(body as BodyInit, { headers: { "content-length": String(body.length) } });

it("reads the records of this build, even if the browser has cached older compressed ones", async () => {
  const kept = buildCalled("Yesterday");
  const served = buildCalled("Today and on");
  const title = loadedTitle((url, cache) => answerWith((cache === "no-cache" ? served : kept)[url]!));
  expect(await title).toBe("Today and on");
});

it("reads the plain records if the server returns an HTML page for the compressed ones", async () => {
  const served: Files = { ...buildCalled("Plain"), [`${RECORDS}.gz`]: "<!doctype html>" };
  expect(await loadedTitle((url) => answerWith(served[url]!))).toBe("Plain");
});

it("requests the pictures of this build, even if the server sends the same headers for every build", async () => {
  const [hero] = createSmallProject().assets;
  const addresses = [];
  for (const build of ["Yesterday", "Today"]) {
    vi.resetModules();
    vi.stubGlobal("fetch", async (url: string) => answerWith(buildCalled(build)[url]!));
    const { loadTitle } = await import("./load-project");
    addresses.push((await loadTitle()).findAddress(hero!));
  }
  expect(new Set(addresses).size).toBe(2);
});

it("retries when the server is overloaded", async () => {
  const served = buildCalled("Patience");
  const asked = new Set<string>();
  const title = loadedTitle((url) => {
    if (asked.has(url)) return answerWith(served[url]!);
    asked.add(url);
    return new Response("", { status: 503 });
  });
  expect(await title).toBe("Patience");
});
