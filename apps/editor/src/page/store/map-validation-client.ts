import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import type { MapValidationReply, MapValidationRequest } from "../validation/map-validation-handler";
import { checkProject } from "./check-project";

/** The debounce delay: long enough that a brush stroke is checked when it pauses, not after every cell. */
const QUIET_TIME_MS = 150;
/**
 * Each request copies all maps on the page's thread. Above this many cells, copying takes longer than checking in the
 * page, which only checks what changed.
 */
const MOST_CELLS_TO_POST = 250_000;

interface Job {
  bundle: ProjectBundle;
  done: (issues: ValidationIssue[]) => void;
}

let worker: Worker | undefined;
/** True after the worker has failed: map edits are then checked in the page until the next project is opened. */
let disabled = false;
let timer: ReturnType<typeof setTimeout> | undefined;
let pending: Job | undefined;
let running: (Job & { id: number }) | undefined;
/** The bundle that the current worker has. */
let posted: ProjectBundle | undefined;
let sequence = 0;

/**
 * Debounces validation of map edits and runs it in a worker. Only the newest waiting bundle is checked, so `done` of
 * an older one may never be called.
 */
export function queueMapValidation(bundle: ProjectBundle, done: Job["done"]): void {
  pending = { bundle, done };
  schedule(QUIET_TIME_MS);
}

export function resetMapValidation(): void {
  clearTimeout(timer);
  worker?.terminate();
  worker = undefined;
  posted = undefined;
  pending = undefined;
  running = undefined;
  disabled = false;
}

function schedule(delayMs: number) {
  clearTimeout(timer);
  timer = setTimeout(disabled ? validateInPage : dispatch, delayMs);
}

function dispatch() {
  if (running || !pending) return;
  if (cellCount(pending.bundle) > MOST_CELLS_TO_POST) {
    validateInPage();
    return;
  }
  try {
    worker ??= startWorker();
    running = { ...pending, id: ++sequence };
    pending = undefined;
    worker.postMessage(requestFor(running));
    posted = running.bundle;
  } catch {
    fallBackToPage();
  }
}

function cellCount({ maps }: ProjectBundle): number {
  return maps.reduce((sum, map) => sum + map.width * map.height, 0);
}

function startWorker(): Worker {
  const started = new Worker(new URL("../validation/map-validation.worker.ts", import.meta.url), {
    type: "module",
  });
  started.onmessage = ({ data }: MessageEvent<MapValidationReply>) => receive(data);
  started.onerror = fallBackToPage;
  return started;
}

function requestFor({ id, bundle }: { id: number; bundle: ProjectBundle }): MapValidationRequest {
  return posted && differOnlyInMaps(posted, bundle) ? { id, maps: bundle.maps } : { id, bundle };
}

function differOnlyInMaps(before: ProjectBundle, after: ProjectBundle): boolean {
  const keys = new Set([...Object.keys(before), ...Object.keys(after)]) as Set<keyof ProjectBundle>;
  keys.delete("maps");
  return [...keys].every((key) => before[key] === after[key]);
}

function receive({ id, issues }: MapValidationReply) {
  if (running?.id !== id) return;
  const { done } = running;
  running = undefined;
  done(issues);
  if (pending) schedule(0);
}

function fallBackToPage() {
  const newest = pending ?? running;
  resetMapValidation();
  disabled = true;
  pending = newest;
  validateInPage();
}

function validateInPage() {
  const job = pending;
  pending = undefined;
  job?.done(checkProject(job.bundle));
}
