import { create } from "zustand";
import { useEditorStore } from "../../store/editor-store";
import { ClosableNotice } from "./closable-notice";

const useOthersChanges = create<{ sentences: readonly string[] }>()(() => ({ sentences: [] }));

export const forgetOthersChanges = () => useOthersChanges.setState({ sentences: [] });

/**
 * Shows a notice until the author closes it. Use it for changes that the author should see before editing further, or
 * that later saves don't report. If the notice contains the sentence `insteadOf`, the new sentence replaces it.
 */
export function showOthersNotice(sentence: string, insteadOf?: string): void {
  useEditorStore.getState().addOutput("info", sentence);
  useOthersChanges.setState(({ sentences }) => ({
    sentences: [...sentences.filter((told) => told !== sentence && told !== insteadOf), sentence],
  }));
}

/**
 * When the window gets the focus, checks whether other people have changed the project, for example through cloud
 * sync.
 */
export function watchOthersChanges(): void {
  window.addEventListener("focus", checkOthersChanges);
}

/** The last reported list of all changes that others made in the open project. */
let latestChanges: string | undefined;

export async function checkOthersChanges(): Promise<void> {
  const rootPath = openRoot();
  if (!rootPath) return;
  const changes = await window.halvane.getOthersChanges(rootPath).catch(() => undefined);
  if (!changes || rootPath !== openRoot()) return;
  reportOthersChanges(changes);
}

export function reportOthersChanges(changes: string): void {
  showOthersNotice(changes, latestChanges);
  latestChanges = changes;
}

const openRoot = () => useEditorStore.getState().openedProject?.rootPath;

export function OthersChangesNotice() {
  const { sentences } = useOthersChanges();
  if (sentences.length === 0) return null;
  return <ClosableNotice text={sentences.join(" ")} onClose={forgetOthersChanges} />;
}
