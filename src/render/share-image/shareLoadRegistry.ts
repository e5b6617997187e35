import { createContext, use, useEffect } from 'react';

/** What still loads and has to be on the picture before it is taken. */
export class ShareLoadRegistry {
  private readonly loading = new Set<symbol>();

  get isEmpty(): boolean {
    return this.loading.size === 0;
  }

  /** Gives back how to say that it is done. */
  begin(): () => void {
    const token = Symbol('loading');
    this.loading.add(token);
    return () => void this.loading.delete(token);
  }
}

export const ShareLoadContext = createContext<ShareLoadRegistry | null>(null);

/** Keeps the picture waiting for a part of it. */
export function useShareLoading(isLoading: boolean) {
  const registry = use(ShareLoadContext);
  useEffect(() => (isLoading ? registry?.begin() : undefined), [registry, isLoading]);
}
