export { TabsLayout as default } from '@/shell/navigator/TabsLayout';
