import { setImmediate as nextTurn } from "node:timers/promises";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { expect, it } from "vitest";
import { TaskQueue } from "./task-queue";

it("frees the result of a finished task, which can be a whole project", async () => {
  setFlagsFromString("--expose-gc");
  const queue = new TaskQueue();
  const result = await queue.run(async () => ({})).then((project) => new WeakRef(project));
  await nextTurn();
  runInNewContext("gc")();
  expect(result.deref()).toBeUndefined();
  await queue.run(async () => {});
});
