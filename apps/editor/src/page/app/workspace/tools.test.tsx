import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { TOOLS } from "./tools";

it("shows a preloaded tool without a loading state", async () => {
  const { Editor } = TOOLS.map;
  await Editor.load();
  expect(renderToStaticMarkup(<Editor />)).toContain("Choose a map");
});
