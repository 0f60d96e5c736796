import { create } from "zustand";
import { Button } from "../../form/button";
import { useEditorStore } from "../../store/editor-store";

const useOthersChanges = create<{ sentences: readonly string[] }>()(() => ({ sentences: [] }));

export const forgetOthersChanges = () => useOthersChanges.setState({ sentences: [] });

/** For what the author should know before he goes on, or that no later save has anything to say about. */
export function tellOfOthers(sentence: string): void {
  useEditorStore.getState().addOutput("info", sentence);
  useOthersChanges.setState(({ sentences }) => ({ sentences: [...new Set([...sentences, sentence])] }));
}

/** Others change the project in another program: whoever comes back from there reads it before he goes on. */
export function tellOthersChanges(): void {
  window.addEventListener("focus", lookForOthersChanges);
}

export async function lookForOthersChanges(): Promise<void> {
  const { openedProject } = useEditorStore.getState();
  if (!openedProject) return;
  const changes = await window.halvane.getOthersChanges(openedProject.rootPath).catch(() => undefined);
  if (changes) tellOfOthers(changes);
}

/** Stays until the author has read it. */
export function OthersChangesNotice() {
  const { sentences } = useOthersChanges();
  if (sentences.length === 0) return null;
  return (
    <div className="save-failure row" role="alert">
      <span className="selectable">{sentences.join(" ")}</span>
      <Button small onClick={forgetOthersChanges}>
        Close
      </Button>
    </div>
  );
}
