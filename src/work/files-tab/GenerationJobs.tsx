import { useQueryClient } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { api } from '@/api/api';
import { dropFromList } from '@/cache/cacheEdits';
import { deleteEach } from '@/cache/deleteEach';
import { userErrorMessage } from '@/i18n/errorWording';
import { useTranslation } from '@/i18n/translation';
import { Spinner } from '@/ui/controls/Spinner';
import { Touchable } from '@/ui/controls/Touchable';
import { Ionicons } from '@/ui/icons/Ionicons';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageCard } from '@/ui/theme/themeStyles';
import type { AppGenJob } from '@/work/works-list/workRecords';
import { useWorksCopy } from './worksCopy';

export function GenerationJobs({ jobs }: { jobs: readonly AppGenJob[] }) {
  const { colors } = useTheme();
  const client = useQueryClient();
  const dismiss = (job: AppGenJob) =>
    void deleteEach(client, [job], {
      edits: [dropFromList<AppGenJob>(['app-gen-jobs'], ({ job_id }) => job_id === job.job_id)],
      deleteItem: ({ job_id }) => api.dismissAppGenJob(job_id),
      reload: [['app-gen-jobs']],
    });
  return (
    <View style={[styles.card, pageCard(colors)]}>
      {jobs.map((job, index) => (
        <View
          key={job.job_id}
          style={[styles.line, index > 0 && [styles.separator, { borderTopColor: colors.border }]]}
        >
          <JobRow job={job} onDismiss={() => dismiss(job)} />
        </View>
      ))}
    </View>
  );
}

function JobRow({ job, onDismiss }: { job: AppGenJob; onDismiss: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const copy = useWorksCopy();
  const hasFailed = job.status === 'failed';
  const title = job.title || job.description || '—';
  return (
    <>
      <View style={[styles.icon, hasFailed && { backgroundColor: colors.surfaceAlt }]}>
        {hasFailed ? <Ionicons name="alert" size={16} color={colors.danger} /> : <Spinner />}
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        <Text numberOfLines={2} style={[styles.state, { color: colors.textDim }]}>
          {hasFailed ? userErrorMessage(job.error, copy.rowFailed) : `${copy.rowRunning}…`}
        </Text>
      </View>
      {hasFailed && (
        <Touchable
          rippleBorderless
          accessibilityLabel={`${t('common.close')} ${title}`}
          onPress={onDismiss}
          style={styles.close}
        >
          <Ionicons name="close" size={17} color={colors.textDim} />
        </Touchable>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 14, marginBottom: 8, paddingLeft: 12 },
  line: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  separator: { borderTopWidth: StyleSheet.hairlineWidth },
  icon: { width: 28, height: 28, borderRadius: 7, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0, paddingRight: 12 },
  title: { fontSize: 16, lineHeight: 22 },
  state: { fontSize: 13, lineHeight: 18 },
  close: { width: 44, height: 44, marginRight: 2, alignItems: 'center', justifyContent: 'center' },
});
