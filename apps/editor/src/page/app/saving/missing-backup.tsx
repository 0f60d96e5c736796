import { create } from "zustand";
import { ClosableNotice } from "./closable-notice";

interface MissingBackup {
  /** The reason why the last save has no backup. */
  reason: string | undefined;
  isClosed: boolean;
}

const useMissingBackup = create<MissingBackup>()(() => ({ reason: undefined, isClosed: false }));

/**
 * Shows a notice if the last save has no backup, and hides it after the next backup. Call this after each save. If
 * the author closes the notice, it only returns for a new reason.
 */
export function noteMissingBackup(reason: string | undefined): void {
  if (reason !== useMissingBackup.getState().reason) useMissingBackup.setState({ reason, isClosed: false });
}

export function MissingBackupNotice() {
  const { reason, isClosed } = useMissingBackup();
  if (reason === undefined || isClosed) return null;
  return <ClosableNotice text={reason} onClose={() => useMissingBackup.setState({ isClosed: true })} />;
}
