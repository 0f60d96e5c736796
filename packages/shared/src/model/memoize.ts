/**
 * Memoizes a function of one object: its result is cached for as long as the object exists. Records are never changed
 * in place, so the cache stays valid.
 */
export function memoize<Subject extends object, Answer>(
  workOut: (subject: Subject) => Answer,
): (subject: Subject) => Answer {
  const answers = new WeakMap<Subject, Answer>();
  return (subject) => {
    let answer = answers.get(subject);
    if (answer === undefined) {
      answer = workOut(subject);
      answers.set(subject, answer);
    }
    return answer;
  };
}
