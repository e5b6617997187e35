export { MyVoicesScreen as default } from '@/voice/library/MyVoicesScreen';
