export { LegalScreen as default } from '@/settings/privacy/LegalScreen';
