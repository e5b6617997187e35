import { keyValueStorage } from '@/platform/storage/keyValueStorage';
import { cnStorePrivacyAgreed, storeCnStorePrivacy, withdrawCnStorePrivacy } from './storedConsent';

const broken = async () => {
  throw new Error('Disk failure');
};

test('a consent that can’t be deleted is overwritten; if that fails, too, so does the withdrawal', async () => {
  await storeCnStorePrivacy();
  const remove = jest.spyOn(keyValueStorage, 'removeItem').mockImplementation(broken);
  const write = jest.spyOn(keyValueStorage, 'setItem').mockImplementationOnce(broken);
  await expect(withdrawCnStorePrivacy()).rejects.toThrow('Disk failure');
  expect(await cnStorePrivacyAgreed()).toBe(true);

  write.mockRestore();
  await withdrawCnStorePrivacy();
  expect(await cnStorePrivacyAgreed()).toBe(false);
  remove.mockRestore();
});
