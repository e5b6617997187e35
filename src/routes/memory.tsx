export { MemoryScreen as default } from '@/settings/memory/MemoryScreen';
