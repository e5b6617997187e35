export { SkillScreen as default } from '@/skills/detail/SkillScreen';
