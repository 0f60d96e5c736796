import { chownSync, existsSync, mkdirSync, rmSync } from "node:fs";
import { expect, it } from "vitest";
import { DELIVERY_FOLDER } from "./delivery-folders";
import type { HostDelivery, HostMessage } from "./messages";
import { PageDelivery } from "./page-delivery";

const records = Array.from({ length: 30_000 }, (_, id) => ({ id, name: "clip".repeat(200) }));
const message: HostMessage = { kind: "reply", id: "1", value: records };

const addressOf = (delivery: HostDelivery) => ("file" in delivery ? new URL(delivery.file) : undefined);

it("sends a long message as files, which are deleted once the page has read them", async () => {
  const calls: HostDelivery[] = [];
  const deliveries = new PageDelivery((delivery) => calls.push(delivery));
  await deliveries.deliver(message);
  expect(calls.length).toBeGreaterThan(2);
  expect(calls.map((call) => "last" in call && call.last).indexOf(true)).toBe(calls.length - 1);
  const [first] = calls;
  if (!first || !("file" in first)) throw new Error("There is no file.");
  deliveries.delivered(first.delivery, true);
  expect(existsSync(addressOf(first)!)).toBe(false);
});

it("sends a message directly, and only once, if the page can't read its files", async () => {
  const calls: HostDelivery[] = [];
  const deliveries = new PageDelivery((delivery) => {
    calls.push(delivery);
    if ("file" in delivery) deliveries.delivered(delivery.delivery, false);
  });
  await deliveries.deliver(message);
  expect(calls.map((call) => Object.keys(call)[0])).toEqual(["file", "base64"]);
});

it.runIf(process.getuid?.() === 0)(
  "deletes the folders of killed processes, but not those of other users",
  () => {
    // A process id higher than on any system.
    const folder = DELIVERY_FOLDER.replace(String(process.pid), "999999999");
    const [own, others] = [`${folder}own`, `${folder}others`];
    for (const place of [own, others]) mkdirSync(place);
    chownSync(others, 61_001, 61_001);
    new PageDelivery(() => {});
    expect([own, others].map(existsSync)).toEqual([false, true]);
    rmSync(others, { recursive: true });
  },
);
