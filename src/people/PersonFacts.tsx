/*
 * Renders the shared content of a person's row without a container of its own, so the parent must
 * lay out the avatar, texts and children. An empty or missing second line takes no space.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { PersonAvatar } from '@/ui/images/PersonAvatar';
import { cardRowStyles } from '@/ui/pages/cardRowStyles';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';

type PersonFactsProps = {
  name: string;
  avatar?: string | null;
  /** Second line, such as the "@" name. */
  line?: string | null;
  /**
   * Placed after the texts as a sibling, for example for a control at the row's end.
   */
  children?: ReactNode;
};

/** Avatar, name and a second line, for rows in lists of people. */
export function PersonFacts({ name, avatar, line, children }: PersonFactsProps) {
  const look = cardRowStyles(useTheme().colors);
  return (
    <>
      <PersonAvatar name={name} avatar={avatar} size={40} />
      <View style={look.texts}>
        <Text numberOfLines={1} style={look.title}>
          {name}
        </Text>
        {!!line && (
          <Text numberOfLines={1} style={look.second}>
            {line}
          </Text>
        )}
      </View>
      {children}
    </>
  );
}
