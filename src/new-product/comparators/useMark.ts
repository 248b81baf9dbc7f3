import { useEffect, useState } from 'react';

const MARKED_FOR = 10_000;

/** The newest offer stands out for a while. */
export function useMark() {
  const [marked, mark] = useState<number>();
  useEffect(() => {
    if (!marked) return;
    const timer = setTimeout(() => mark(undefined), MARKED_FOR);
    return () => clearTimeout(timer);
  }, [marked]);
  return [marked, mark] as const;
}
