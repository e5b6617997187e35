export { Gifts as default } from '@/usage/gifts/GiftScreen';
