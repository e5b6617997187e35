import { createContext, use, useEffect } from 'react';

/** Parts of the share image that are still loading. The image is captured once none are left. */
export class ShareLoadRegistry {
  private readonly loading = new Set<symbol>();

  get isEmpty(): boolean {
    return this.loading.size === 0;
  }

  begin(): () => void {
    const token = Symbol('loading');
    this.loading.add(token);
    return () => void this.loading.delete(token);
  }
}

export const ShareLoadContext = createContext<ShareLoadRegistry | null>(null);

export function useShareLoading(isLoading: boolean) {
  const registry = use(ShareLoadContext);
  useEffect(() => (isLoading ? registry?.begin() : undefined), [registry, isLoading]);
}
