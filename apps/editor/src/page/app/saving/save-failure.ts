import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { create } from "zustand";
import { useEditorStore } from "../../store/editor-store";

interface SaveFailure {
  /** The reason why the last save failed, or null after a successful one. */
  message: string | null;
  /** True if the save was refused because of a value in the project. Fixing the value clears the message. */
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

export function clearFixedFailure(): void {
  if (useSaveFailure.getState().valueRefused && !hasRefusedValue()) clearSaveFailure();
}

function hasRefusedValue(): boolean {
  return useEditorStore.getState().validationIssues.some(isRefusedValue);
}

export const isRefusedValue = ({ id }: ValidationIssue): boolean => id.startsWith("schema:");
