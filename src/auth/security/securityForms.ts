/*
 * Lists the kinds of security forms, derives their type from that list, and declares the props for
 * a form.
 */
import type { AccountSecurityInfo } from './securityRecords';

export const SECURITY_KINDS = ['phone', 'email', 'password', 'username'] as const;
export type SecurityKind = (typeof SECURITY_KINDS)[number];

export type SecurityFormProps = {
  ownerId: string;
  record: AccountSecurityInfo;
  onDone: (record: AccountSecurityInfo, message: string) => Promise<void>;
};
