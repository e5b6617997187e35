export { AvatarSettingsScreen as default } from '@/voice/avatars/AvatarSettingsScreen';
