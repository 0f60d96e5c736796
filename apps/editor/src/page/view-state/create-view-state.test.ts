import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { useEditorStore } from "../store/editor-store";
import { createViewState } from "./create-view-state";

it("resets view state when a different project is opened, but not when the same one is opened again", () => {
  const { loadProject, closeProject } = useEditorStore.getState();
  const open = (rootPath: string) =>
    loadProject({ rootPath, bundle: createSmallProject(), recoveryAvailable: false });
  const useView = createViewState({ filter: "all", zoom: 1 });
  open("/willow");
  useView.setState({ filter: "errors" });
  open("/willow");
  expect(useView.getState()).toEqual({ filter: "errors", zoom: 1 });
  open("/harbour");
  expect(useView.getState()).toEqual({ filter: "all", zoom: 1 });
  useView.setState({ zoom: 2 });
  closeProject();
  expect(useView.getState()).toEqual({ filter: "all", zoom: 1 });
});
