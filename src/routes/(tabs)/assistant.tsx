export { AssistantTab as default } from '@/shell/navigator/AssistantTab';
