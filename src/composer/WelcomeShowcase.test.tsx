import { OnPhone } from '@test/OnPhone';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { setCnSite } from '@/conversations/models/mainlandSite';
import { WelcomeShowcase } from './WelcomeShowcase';

const shows = (...texts: string[]) => texts.map((text) => screen.getByRole('button', { name: text }));

test('each card calls its handler; cards without one are left out', () => {
  const steps: unknown[] = [];
  const connectors = () => steps.push('connectors');
  render(
    <WelcomeShowcase
      onPick={(choice) => steps.push(choice)}
      onMoreConnectors={connectors}
      activeScenario="video"
    />,
    { wrapper: OnPhone },
  );
  expect(screen.getAllByRole('button')).toEqual(
    shows('Create or edit', 'From text or a photo', 'YouTube and TikTok'),
  );
  expect(screen.getAllByRole('button', { selected: true })).toHaveLength(1);
  for (const card of screen.getAllByRole('button')) fireEvent.press(card);
  expect(steps).toEqual([{ scenario: 'image' }, { scenario: 'video' }, 'connectors']);
});

test('it reports its height for each layout, and when the measured heights are no longer valid', () => {
  const told: string[] = [];
  const note = (what: string) => (height?: number) => void told.push(`${what} ${height ?? ''}`.trim());
  render(
    <WelcomeShowcase
      tight
      onPick={() => {}}
      onMoreConnectors={() => {}}
      onMeasure={note('full')}
      onMeasureTight={note('tight')}
      onScaleChange={note('changed')}
    />,
    { wrapper: OnPhone },
  );
  const layout = { nativeEvent: { layout: { height: 90.4 } } };
  fireEvent(screen.getByRole('button', { name: 'Images, Create or edit' }), 'layout', layout);
  expect(told).toEqual(['tight 90']);
  act(() => setCnSite(true));
  expect(told).toEqual(['tight 90', 'changed']);
  screen.rerender(<WelcomeShowcase onPick={() => {}} onMoreConnectors={() => {}} />);
  shows('RedNote and Douyin');
  act(() => setCnSite(false));
});
