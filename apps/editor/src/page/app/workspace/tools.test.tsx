import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { TOOLS } from "./tools";

it("shows a tool that was loaded before without a moment of waiting", async () => {
  const { Editor } = TOOLS.map;
  await Editor.load();
  expect(renderToStaticMarkup(<Editor />)).toContain("Choose a map");
});
