export { ModelKeys as default } from '@/settings/model-keys/ModelKeys';
