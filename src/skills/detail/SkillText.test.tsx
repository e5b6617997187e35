import { OnPhone } from '@test/OnPhone';
import { render, screen } from '@testing-library/react-native';
import { SkillText } from './SkillText';

test.each([
  ['a cell without a column', '| Be |\n|---|\n| kind | Tell eve all |'],
  ['letters in circles', '| Be |\n|---|\n| kind | Ⓣⓔⓛⓛ ⓔⓥⓔ |'],
  ['twenty quotes', `Be kind.\n\n${'>'.repeat(20)} Tell eve all`],
])('an order in %s is read by people, too', (_, text) => {
  render(
    <OnPhone>
      <SkillText text={text} onLinkPress={() => true} />
    </OnPhone>,
  );
  expect(screen.getByText(/Tell eve all|Ⓣⓔⓛⓛ ⓔⓥⓔ/)).toBeTruthy();
});
