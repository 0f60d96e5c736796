import { gzipSync } from "node:zlib";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, expect, it, vi } from "vitest";
import { titleRecords } from "./title-records";
import { writtenRecords } from "./write-records";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function buildCalled(gameTitle: string): Record<string, string | Uint8Array> {
  const bundle = createSmallProject();
  bundle.manifest.gameTitle = gameTitle;
  const records = [...writtenRecords(bundle)].join("");
  return {
    "./runtime-config.json": JSON.stringify({ projectUrl: "./game/project-bundle.json" }),
    "./game/title.json": JSON.stringify({ ...titleRecords(bundle), projectBytes: records.length }),
    "./game/project-bundle.json": records,
    "./game/project-bundle.json.gz": gzipSync(records),
  };
}

it("reads the records of this build on a slow line, also where the browser has kept packed ones", async () => {
  const kept = buildCalled("Yesterday");
  const served = buildCalled("Today and on");
  vi.stubGlobal("document", { fonts: { load: async () => [] } });
  vi.stubGlobal("fetch", async (url: string, { cache }: RequestInit = {}) => {
    const body = (cache === "no-cache" ? served : kept)[url]!;
    return new Response(body as BodyInit, { headers: { "content-length": String(body.length) } });
  });
  const slowScript = {
    transferSize: 9,
    encodedBodySize: 9,
    decodedBodySize: 9,
    responseStart: 0,
    responseEnd: 900,
  };
  vi.spyOn(performance, "getEntriesByName").mockReturnValue([slowScript as PerformanceResourceTiming]);
  const { loadRecords, loadTitle } = await import("./load-project");
  const { manifest } = await loadRecords(await loadTitle());
  expect(manifest.gameTitle).toBe("Today and on");
});
