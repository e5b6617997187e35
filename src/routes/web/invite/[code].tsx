export { ReferralInviteRoute as default } from '@/usage/invites/ReferralInviteRoute';
