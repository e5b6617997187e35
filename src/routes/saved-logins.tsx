export { SavedLogins as default } from '@/cloud-browser/saved-logins/SavedLogins';
