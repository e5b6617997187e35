export { LegalScreen as default } from '@/settings/legal-pages/LegalScreen';
