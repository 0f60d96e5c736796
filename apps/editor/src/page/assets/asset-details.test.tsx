import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { Asset } from "@halvane/shared/model/assets";
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { AssetDetails } from "./asset-details";

it("says that an imported font doesn't replace the game's own fonts", () => {
  const [asset] = createSmallProject().assets;
  const shown = (type: Asset["type"]) => renderToStaticMarkup(<AssetDetails asset={{ ...asset!, type }} />);
  expect(shown("font")).toContain("only for letters that their own fonts lack");
  expect(shown("audio")).not.toContain("letters");
});
