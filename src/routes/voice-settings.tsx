export { VoiceSettingsScreen as default } from '@/voice/VoiceSettingsScreen';
