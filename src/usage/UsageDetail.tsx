/*
 * Shows credits or, for any other `kind` in the route, storage.
 */
import { useLocalSearchParams } from 'expo-router';
import { SignedInPage } from '@/auth/SignedInPage';
import { CreditsDetail } from './history/CreditsDetail';
import { StorageDetail } from './storage/StorageDetail';

export function UsageDetail() {
  const { kind } = useLocalSearchParams();
  const Detail = kind === 'credits' ? CreditsDetail : StorageDetail;
  // The key discards the details' state when the account changes.
  return <SignedInPage>{({ id }) => <Detail key={id} ownerId={id} />}</SignedInPage>;
}
