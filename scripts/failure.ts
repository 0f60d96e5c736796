import { explainSystemError } from "../apps/editor/src/host/files/system-error";

/** An error whose message explains everything. It's printed without a stack trace. */
export class Failure extends Error {}

/** Runs one of the project's commands. If it fails, prints the message and exits with a non-zero code. */
export async function runTask(task: () => Promise<void>): Promise<void> {
  try {
    await task();
  } catch (error) {
    process.exitCode = 1;
    const explained = explainSystemError(error);
    const isExplained = error instanceof Failure || explained !== error;
    console.error(isExplained ? (explained as Error).message : error);
  }
}
