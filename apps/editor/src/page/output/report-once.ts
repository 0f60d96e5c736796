import { useEditorStore } from "../store/editor-store";

/** Adds a message to the output, but only once if it is repeated, for example while a key is held. */
export function reportOnce(message: string): void {
  const { output, addOutput } = useEditorStore.getState();
  const last = output.at(-1);
  addOutput("info", message, last?.message === message ? last : undefined);
}
