/*
 * Tests the debounced map validation with fake timers and a fake worker that records requests and
 * replies only when told to. Each test queues bundles, runs the timers so that the client
 * dispatches, and then checks what was posted and which callbacks ran. The client keeps its
 * worker, timer and jobs in module variables, so they are reset before each test.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { MapValidationRequest } from "../validation/map-validation-handler";
import { queueMapValidation, resetMapValidation } from "./map-validation-client";

class FakeWorker {
  static current: FakeWorker;
  static startsFailing = false;
  posted: MapValidationRequest[] = [];
  terminated = false;
  onmessage?: (event: { data: unknown }) => void;
  onerror?: () => void;

  constructor() {
    if (FakeWorker.startsFailing) throw new Error("no workers here");
    FakeWorker.current = this;
  }
  postMessage(request: MapValidationRequest) {
    this.posted.push(request);
  }
  terminate() {
    this.terminated = true;
  }
  answer(issues: unknown[] = []) {
    this.onmessage?.({ data: { id: this.posted.at(-1)!.id, issues } });
  }
}

const project = createSmallProject();
/**
 * Fields other than `maps` keep their identity, which the client compares with `===` to decide
 * whether sending the maps is enough.
 */
const edited = (name: string) => ({ ...project, maps: [{ ...project.maps[0]!, name }] });
const form = (request: MapValidationRequest | undefined) =>
  request && ("bundle" in request ? "whole" : "maps only");

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("Worker", FakeWorker);
  FakeWorker.startsFailing = false;
  resetMapValidation();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it("sends the newest waiting bundle after the running one, with only its maps", () => {
  const done = vi.fn();
  queueMapValidation(edited("1"), () => done("1"));
  vi.runAllTimers();
  // Each call replaces the waiting job, and the timer finds the first request still running, so
  // nothing is posted yet. The answer to "1" then sends "4"; the callbacks of "2" and "3" are
  // never called.
  for (const name of ["2", "3", "4"]) queueMapValidation(edited(name), () => done(name));
  vi.runAllTimers();
  const worker = FakeWorker.current;
  expect(worker.posted.map(form)).toEqual(["whole"]);
  worker.answer();
  vi.runAllTimers();
  expect(worker.posted.map(form)).toEqual(["whole", "maps only"]);
  worker.answer();
  expect(done.mock.calls.flat()).toEqual(["1", "4"]);

  // A new array counts as a changed field even if its contents are equal, so the whole bundle is
  // sent again.
  queueMapValidation({ ...edited("5"), assets: [] }, done);
  vi.runAllTimers();
  expect(form(worker.posted.at(-1))).toBe("whole");
});

it("ignores replies to outdated requests and replies after a reset", () => {
  const done = vi.fn();
  queueMapValidation(edited("1"), done);
  vi.runAllTimers();
  const worker = FakeWorker.current;
  worker.onmessage?.({ data: { id: -1, issues: [] } });
  resetMapValidation();
  worker.answer();
  expect(done).not.toHaveBeenCalled();
  expect(worker.terminated).toBe(true);
});

it.each(["cannot start", "dies"])(
  "validates in the page when the worker %s, until another project is opened",
  (fault) => {
    FakeWorker.startsFailing = fault === "cannot start";
    const done = vi.fn();
    queueMapValidation(edited("1"), done);
    vi.runAllTimers();
    // The request has already been posted, so the fallback takes the running job back and checks
    // it in the page.
    if (fault === "dies") FakeWorker.current.onerror?.();
    expect(done).toHaveBeenCalledOnce();
    queueMapValidation(edited(""), done);
    vi.runAllTimers();
    expect(done.mock.lastCall?.[0][0]).toMatchObject({ location: "maps.0.name" });

    FakeWorker.startsFailing = false;
    resetMapValidation();
    queueMapValidation(edited("2"), done);
    vi.runAllTimers();
    expect(FakeWorker.current.posted).toHaveLength(1);
  },
);

it("validates projects with very large maps in the page, without copying them to the worker", () => {
  const post = vi.spyOn(FakeWorker.prototype, "postMessage");
  const done = vi.fn();
  // 2048 × 2048 is 4,194,304 cells, above the limit of 250,000. The client counts from width and
  // height, so the map's cell data needn't grow.
  queueMapValidation({ ...project, maps: [{ ...project.maps[0]!, width: 2048, height: 2048 }] }, done);
  vi.runAllTimers();
  expect(post).not.toHaveBeenCalled();
  expect(done).toHaveBeenCalledOnce();
});
