import { findEngineLink } from "./engine-script";

/**
 * Whether the browser's cache has returned the page of an earlier build, which can happen for days. The earlier
 * build's engine no longer exists on the server, or can't read this build's records.
 */
export async function isPageOutdated(): Promise<boolean> {
  const engine = findEngineLink()?.getAttribute("href");
  if (!engine || isFresh()) return false;
  try {
    const answer = await fetch("", { cache: "no-cache" });
    return answer.ok && !(await answer.text()).includes(engine);
  } catch {
    // Offline: can't be checked.
    return false;
  }
}

function isFresh(): boolean {
  const [visit] = performance.getEntriesByType("navigation") as PerformanceNavigationTiming[];
  return visit === undefined || visit.type === "reload" || visit.transferSize > 0;
}
