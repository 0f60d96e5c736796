import { describe, expect, it } from "vitest";
import { ActionQueue } from "./action-queue";

describe("the action queue", () => {
  it("returns each recent press once and drops stale ones", () => {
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

  it("drops presses from just before an event started", () => {
    const queue = new ActionQueue(() => 0);
    queue.push("attack");
    expect(queue.take(true).size).toBe(0);
    expect(queue.take(false).size).toBe(0);
  });
});
