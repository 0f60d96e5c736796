import { findEngineLink } from "./engine-script";

/**
 * Browsers keep pages for days. One of an earlier build asks for an engine that is gone, or gives this build's records to
 * one that doesn't know them.
 */
export async function isPageOutdated(): Promise<boolean> {
  const engine = findEngineLink()?.getAttribute("href");
  if (!engine || isFresh()) return false;
  try {
    const answer = await fetch("", { cache: "no-cache" });
    return answer.ok && !(await answer.text()).includes(engine);
  } catch {
    // Without a line, nobody can tell.
    return false;
  }
}

function isFresh(): boolean {
  const [visit] = performance.getEntriesByType("navigation") as PerformanceNavigationTiming[];
  return visit === undefined || visit.type === "reload" || visit.transferSize > 0;
}
