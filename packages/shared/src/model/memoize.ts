/** The same function, except that it works out its answer once for each object. Records are never changed in place. */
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
