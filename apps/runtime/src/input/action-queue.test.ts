import { describe, expect, it } from "vitest";
import { ActionQueue } from "./action-queue";

describe("the action queue", () => {
  it("hands out each fresh press once and forgets stale ones", () => {
    let now = 0;
    const queue = new ActionQueue(() => now);
    queue.push("dodge");
    now = 1;
    queue.push("attack");
    queue.push("attack");
    now = 201;
    expect([...queue.take(false)]).toEqual(["attack"]);
    expect(queue.take(false).size).toBe(0);
  });

  it("drops what was pressed just before an event took over", () => {
    const queue = new ActionQueue(() => 0);
    queue.push("attack");
    expect(queue.take(true).size).toBe(0);
    expect(queue.take(false).size).toBe(0);
  });
});
