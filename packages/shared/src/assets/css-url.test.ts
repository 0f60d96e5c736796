import { expect, it } from "vitest";
import { cssUrl } from "./css-url";

it("escapes characters that would end the url early", () => {
  expect(cssUrl("blob:abc")).toBe('url("blob:abc")');
  expect(cssUrl('a"); color: red\\\n')).toBe('url("a\\22 ); color: red\\5c \\a ")');
});
