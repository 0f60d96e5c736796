import type { Page } from "playwright-core";

/**
 * Counts the objects in the page that are still referenced, to find memory leaks. With `length`, only lists of that
 * length.
 */
export async function countLiving(page: Page, prototypes: Record<string, string>, length?: number) {
  const session = await page.context().newCDPSession(page);
  const counts: Record<string, number> = {};
  // `queryObjects` collects garbage, too, but without this call, listeners of deleted objects may still be counted.
  await session.send("HeapProfiler.collectGarbage");
  for (const [name, expression] of Object.entries(prototypes)) {
    const prototype = await session.send("Runtime.evaluate", { expression });
    const { objects } = await session.send("Runtime.queryObjects", {
      prototypeObjectId: prototype.result.objectId ?? "",
    });
    const count = await session.send("Runtime.callFunctionOn", {
      objectId: objects.objectId ?? "",
      functionDeclaration: `function (length) {
        return length === undefined ? this.length : this.filter((list) => list.length === length).length;
      }`,
      arguments: [{ value: length }],
      returnByValue: true,
    });
    counts[name] = count.result.value;
  }
  const { jsEventListeners } = await session.send("Memory.getDOMCounters");
  await session.detach();
  return { ...counts, listeners: jsEventListeners };
}
