/** Electron puts the channel and the type of error before the host's message. */
const HOST_FAILURE_PREFIX = /^Error invoking remote method '[^']*': (\w*Error( \[\w+\])?: )?/;

/** Returns an error's message for the author. */
export function failureMessage(failure: unknown, fallback = ""): string {
  const message = failure instanceof Error ? failure.message : String(failure);
  return message.replace(HOST_FAILURE_PREFIX, "") || fallback;
}
