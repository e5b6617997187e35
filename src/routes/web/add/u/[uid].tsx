export { UserInviteRoute as default } from '@/rooms/friends/UserInviteRoute';
