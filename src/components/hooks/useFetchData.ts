import { useEffect, useEffectEvent, useState } from 'react';
import { messageOf } from '@/core/errors';

type State<T> = { data: T | null; loading: boolean; error: string | null; success: boolean };
type Options<T> = { enabled?: boolean; onSuccess?: (data: T) => void; onError?: (message: string) => void };

/**
 * Fetches when the component first shows and whenever a dependency changes. If fetches overlap, the one that ends last
 * counts.
 */
export const useFetchData = <T>(
  fetcher: () => Promise<T>,
  dependencies: readonly unknown[] = [],
  { enabled = true, onSuccess, onError }: Options<T> = {},
) => {
  const [state, setState] = useState<State<T>>({ data: null, loading: false, error: null, success: false });

  const refetch = async () => {
    if (!enabled) return;
    setState(({ data }) => ({ data, loading: true, error: null, success: false }));
    await Promise.resolve()
      .then(fetcher)
      .then(
        (data) => {
          setState({ data, loading: false, error: null, success: true });
          onSuccess?.(data);
        },
        (failure) => {
          const error = messageOf(failure, 'An error occurred');
          setState({ data: null, loading: false, error, success: false });
          onError?.(error);
        },
      );
  };

  const start = useEffectEvent(refetch);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the caller names them.
  useEffect(() => void start(), dependencies);

  return { ...state, refetch };
};
