/*
 * Checks that a number field takes 1.5 and 1,5 for the same value, typed or pasted, and that the
 * arrow keys step on from it.
 */
import type { Locator } from "playwright-core";
import { expect } from "vitest";

/** Types and pastes a fraction with a point and with a comma, and changes it with the arrow keys. */
export async function expectNumbersAsMeant(field: Locator): Promise<void> {
  const { keyboard } = field.page();
  const step = Number(await field.getAttribute("step"));
  for (const number of ["1.5", "1,5"]) {
    await field.selectText();
    await keyboard.type(number);
    expect(await field.inputValue(), `${number}, typed`).toBe("1.5");
    await keyboard.press("ArrowUp");
    await keyboard.press("ArrowUp");
    expect(await field.inputValue(), `${number} and two steps`).toBe(String(1.5 + 2 * step));
    await keyboard.type("7");
    // The digit has to land at the end of the text: with a step of 0.5, the field goes from 1.5 to
    // 2.5 and then to 2.57.
    expect(await field.inputValue(), `${number}, two steps and a digit`).toBe(`${1.5 + 2 * step}7`);
    await field.selectText();
    await keyboard.press("Delete");
    await paste(field, number);
    expect(await field.inputValue(), `${number}, pasted`).toBe("1.5");
  }
}

async function paste(field: Locator, text: string): Promise<void> {
  await field.evaluate((_, copied) => navigator.clipboard.writeText(copied), text);
  await field.press("ControlOrMeta+v");
}
