import { expect, it } from "vitest";
import { cssUrl } from "./css-url";

it("keeps an address from ending its place in a style early", () => {
  expect(cssUrl("blob:abc")).toBe('url("blob:abc")');
  expect(cssUrl('a"); color: red\\\n')).toBe('url("a\\22 ); color: red\\5c \\a ")');
});
