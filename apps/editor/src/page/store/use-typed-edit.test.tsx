/*
 * Checks that undoing typed edits by typing the old value again doesn't hide that the saved state
 * differs.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import { useEditorStore } from "./editor-store";
import { useTypedEdit } from "./use-typed-edit";

it("stays dirty when the typed edits are reverted after a save", () => {
  const store = useEditorStore.getState;
  const bundle = createSmallProject();
  store().loadProject({ rootPath: "/willow", bundle, recoveryAvailable: false });
  let typed!: ReturnType<typeof useTypedEdit>;
  const Field = () => {
    typed = useTypedEdit();
    return null;
  };
  // One render is enough: the returned functions keep using the same ref afterwards.
  renderToStaticMarkup(<Field />);
  const choose = (name: string) =>
    typed.edit(() => {
      if (name !== bundle.maps[0]!.name)
        store().mutateBundle("Choose", ({ maps }) => void Object.assign(maps[0]!, { name }));
    });
  choose("a");
  choose("b");
  store().setSaved();
  // The save stored "b". Both edits below restart from the original bundle, which therefore counts
  // as unsaved.
  choose("a");
  choose(bundle.maps[0]!.name);
  expect(store().openedProject!.bundle).toBe(bundle);
  expect(store().dirty).toBe(true);
});
