export { SkillsScreen as default } from '@/skills/catalogue/SkillsScreen';
