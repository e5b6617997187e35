// Node fetches as browsers do.
export * from '@/platform/streamingRequest.web';
