import { useEffect, useState } from "react";

const NOTICED_MS = 1000;

/**
 * True for the first second after a question has appeared or another one has taken its place. A link from outside can
 * open one at any time, so a press may still be meant for what was there before. Null means that there is no question.
 */
export function useJustAppeared(questionId: string | null): boolean {
  const [noticedId, setNoticedId] = useState<string | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setNoticedId(questionId), NOTICED_MS);
    return () => clearTimeout(timer);
  }, [questionId]);
  return questionId !== null && questionId !== noticedId;
}
