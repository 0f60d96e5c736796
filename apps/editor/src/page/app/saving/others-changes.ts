import { useEditorStore } from "../../store/editor-store";

/** Others change the project in another program: whoever comes back from there reads it before he goes on. */
export function tellOthersChanges(): void {
  window.addEventListener("focus", async () => {
    const { openedProject, addOutput } = useEditorStore.getState();
    if (!openedProject) return;
    const changes = await window.halvane.getOthersChanges(openedProject.rootPath).catch(() => undefined);
    if (changes) addOutput("info", changes);
  });
}
