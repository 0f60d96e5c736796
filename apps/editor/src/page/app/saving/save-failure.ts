import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { create } from "zustand";
import { useEditorStore } from "../../store/editor-store";

interface SaveFailure {
  /** Why the last save failed; nothing once a save succeeded. */
  message: string | null;
  /** The save was refused for a value in the project, so mending the value mends the failure. */
  valueRefused: boolean;
}

const NO_FAILURE: SaveFailure = { message: null, valueRefused: false };

export const useSaveFailure = create<SaveFailure>()(() => NO_FAILURE);

export function reportSaveFailure(message: string): void {
  useSaveFailure.setState({ message, valueRefused: hasRefusedValue() });
}

export function clearSaveFailure(): void {
  useSaveFailure.setState(NO_FAILURE);
}

export function clearMendedFailure(): void {
  if (useSaveFailure.getState().valueRefused && !hasRefusedValue()) clearSaveFailure();
}

function hasRefusedValue(): boolean {
  return useEditorStore.getState().validationIssues.some(isRefusedValue);
}

export const isRefusedValue = ({ id }: ValidationIssue): boolean => id.startsWith("schema:");
