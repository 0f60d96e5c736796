import { explainSystemError } from "../apps/editor/src/host/files/system-error";

/** A failure that its message explains in full: it is printed without a stack trace. */
export class Failure extends Error {}

/** Runs a command of the project and ends with its message and a non-zero code when it fails. */
export async function runTask(task: () => Promise<void>): Promise<void> {
  try {
    await task();
  } catch (error) {
    process.exitCode = 1;
    const told = explainSystemError(error);
    const isExplained = error instanceof Failure || told !== error;
    console.error(isExplained ? (told as Error).message : error);
  }
}
