/** Replies that hold every construct, to look at. */
export const replySamples: Readonly<Record<string, string>> = {
  'A guide': `Here is how I would approach it. The **short answer**: measure first, then change *one* thing at a time.

# A heading of the first size

## Steps, in order

1. Read the trace from the top, and note where the time goes.
2. Change one thing.
   - Keep the old code beside the new one.
   - Compare *both* with the same input.
3. Measure again: \`npm run bench\` prints a ratio, and [the notes](https://example.com/notes) say why.

### What the numbers say

| Run | Time | Change |
|---|---:|:---:|
| First | 120 ms | none |
| Second | 80 ms | cached rows |
| Third | 42 ms | one query instead of many, with an index on the date |

> Nothing is faster than work that is not done.
>
> A second paragraph of the same quote.

\`\`\`ts
export function newest(rows: readonly Row[]): Row | undefined {
  // Rows come sorted: the last one is the newest.
  return rows.at(-1);
}
\`\`\`

---

See also www.example.com, next.js (a name, not an address) and ~~the old guide~~.`,

  中文: `先说结论：**“先测量，再修改”**的做法最稳妥。下面是具体步骤。

## 三个步骤

1. 打开性能面板，记录一次完整的操作。
2. 找出耗时最长的部分，只改这一处。
3. 再测一次，确认数字真的变小了。

| 方案 | 耗时 | 说明 |
|---|---:|---|
| 原始版本 | 120 毫秒 | 每次都重新计算 |
| 缓存版本 | 42 毫秒 | 只计算变化的部分，其余沿用上一次的结果 |

> 没有什么比不做的工作更快。

\`\`\`python
def newest(rows):
    # 数据已经排好顺序
    return rows[-1] if rows else None
\`\`\``,
};
