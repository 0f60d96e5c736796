/** A failure whose message alone tells the person at the terminal what to do. */
export class StartFailure extends Error {
  override readonly name = "StartFailure";
}

export function endWithMessage(message: string): never {
  process.stderr.write(`${message}\n`);
  process.exit(1);
}
