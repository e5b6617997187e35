export { SavedLogins as default } from '@/browser/saved-logins/SavedLogins';
