import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { VisualThemeSchema } from "@halvane/shared/model/visual-theme";
import { expect, it } from "vitest";
import { useEditorStore } from "../../store/editor-store";
import { clearMissingPicture } from "./clear-missing-picture";

const store = useEditorStore.getState;

it("removes missing pictures that no control can change, and leaves all others", () => {
  const bundle = createSmallProject();
  const [event] = bundle.maps[0]!.events;
  bundle.visualTheme = VisualThemeSchema.parse({ id: "dusk", name: "Dusk", panelAssetId: "asset-gone" });
  bundle.mapStamps[0]!.events = [{ ...structuredClone(event!), x: 0, y: 0, spriteAssetId: "asset-lost" }];
  event!.spriteAssetId = "asset-lost";
  bundle.database.actors[0]!.portraitAssetId = "asset-gone";
  bundle.animations.push({ ...bundle.animations[0]!, id: "clip-lost", assetId: "asset-lost" });
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  const before = store().openedProject!.bundle;
  const missing = () => store().validationIssues.filter(({ message }) => /asset-(gone|lost)/.test(message));
  expect(missing().length).toBeGreaterThanOrEqual(4);

  for (let step = 0; step < 2; step += 1) {
    const clear = missing()
      .map(clearMissingPicture)
      .find((action) => action);
    clear!();
  }
  expect(missing().map(clearMissingPicture).filter(Boolean)).toEqual([]);
  expect(store().output.at(-1)?.message).toContain(
    "Also removed the animation clip cut from the missing picture",
  );
  expect(missing().map(({ location }) => location)).toContain(`Actor: ${bundle.database.actors[0]!.name}`);
  store().undo();
  store().undo();
  expect(store().openedProject!.bundle).toEqual(before);
});
