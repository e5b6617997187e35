// Node fetches as browsers do.
export * from '@/platform/network/streamingRequest.web';
