export { ConnectorScreen as default } from '@/skills/connectors/ConnectorScreen';
