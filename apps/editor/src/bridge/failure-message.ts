/** The desktop runtime puts the channel and the kind of error before the host's own words. */
const HOST_FAILURE_PREFIX = /^Error invoking remote method '[^']*': (\w*Error( \[\w+\])?: )?/;

/** The text of a failure, as the author reads it. */
export function failureMessage(failure: unknown, fallback = ""): string {
  const message = failure instanceof Error ? failure.message : String(failure);
  return message.replace(HOST_FAILURE_PREFIX, "") || fallback;
}
