export { HistoricalAssistantLink as default } from '@/skills/bots/HistoricalAssistantLink';
