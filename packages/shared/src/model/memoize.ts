/**
 * Memoizes a function of one object: its result is cached for as long as the object exists. Records are never changed
 * in place, so the cache stays valid.
 */
export function memoize<Subject extends object, Result>(
  compute: (subject: Subject) => Result,
): (subject: Subject) => Result {
  const results = new WeakMap<Subject, Result>();
  return (subject) => {
    let result = results.get(subject);
    if (result === undefined) {
      result = compute(subject);
      results.set(subject, result);
    }
    return result;
  };
}
