export { PrivacyAndTerms as default } from '@/settings/privacy/PrivacyAndTerms';
