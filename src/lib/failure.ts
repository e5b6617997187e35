import { type Fields, isRecord } from './isRecord';

export type Failure = {
  /** 0 if the server didn't answer. Null if the error has no status. */
  status: number | null;
  code: string | null;
  field: string | null;
  message: string;
};

const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : {});

/** In this order: the server's response, then the error itself, each with its `detail` first. */
const recordsToSearch = (error: Fields): readonly Fields[] =>
  [error.responseBody, fieldsOf(error.response).data, error].flatMap((source) => {
    const fields = fieldsOf(source);
    return [fieldsOf(fields.detail), fields];
  });

function firstText(records: readonly Fields[], name: string): string | null {
  const value = records.map((record) => record[name]).find((item) => item !== undefined && item !== null);
  return typeof value === 'string' && value ? value : null;
}

/** Reads whatever a request threw: an API error, any other error, or a text. */
export function readFailure(failure: unknown): Failure {
  if (typeof failure === 'string') return { status: null, code: null, field: null, message: failure.trim() };
  const error = fieldsOf(failure);
  const records = recordsToSearch(error);
  return {
    status: typeof error.status === 'number' ? error.status : null,
    // In the events of a reply, the code may also be named `error_code`.
    code: firstText([...records, { code: error.error_code }], 'code'),
    field: firstText(records, 'field'),
    message: typeof error.message === 'string' ? error.message.trim() : '',
  };
}

/** True if the server may or may not have carried out the request. */
export const isUnanswered = (failure: unknown): boolean => {
  const { status } = readFailure(failure);
  return !status || status >= 500;
};
