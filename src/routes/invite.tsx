export { InviteScreen as default } from '@/usage/invites/InviteScreen';
