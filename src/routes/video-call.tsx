export { VideoCallScreen as default } from '@/voice/video-call/VideoCallScreen';
