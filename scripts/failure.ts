/** A failure that its message explains in full: it is printed without a stack trace. */
export class Failure extends Error {}

/** Runs a command of the project and ends with its message and a non-zero code when it fails. */
export async function runTask(task: () => Promise<void>): Promise<void> {
  try {
    await task();
  } catch (error) {
    process.exitCode = 1;
    console.error(error instanceof Failure ? error.message : error);
  }
}
