/*
 * Holds the messages about a finished or failed export, looked up by place, then by kind of
 * source, then by format. The nested `Record` type makes the compiler ask for an entry for each
 * combination, so a new place or format does not compile without its texts.
 */
import type { ShareSourceType } from '../../contract/api/shares.ts'

export type ExportFormat = 'JSON' | 'PDF'
export type ExportPlace = 'published' | 'received'

interface ExportTexts {
  /**
   * The entries for a document leave `count` out, which the type allows, as one document needs no
   * number. Those for a category use both: `Orders` and 3 become a sentence about 3 documents
   * under `Orders`.
   */
  readonly done: (name: string, count: number) => string
  /** For a failure that does not say more. */
  readonly failed: string
}

export const EXPORT_TEXTS: Readonly<
  Record<ExportPlace, Record<ShareSourceType, Record<ExportFormat, ExportTexts>>>
> = {
  published: {
    DOCUMENT: {
      JSON: {
        done: (name) => `"${name}" 문서를 Quorvane JSON으로 내보냈습니다.`,
        failed: '문서 JSON을 내보내지 못했습니다.',
      },
      PDF: {
        done: (name) => `"${name}" 문서를 PDF로 내보냈습니다.`,
        failed: '문서 PDF를 내보내지 못했습니다.',
      },
    },
    CATEGORY: {
      JSON: {
        done: (name, count) =>
          `"${name}" 기준 배포 문서 ${count}건을 Quorvane JSON으로 내보냈습니다.`,
        failed: '카테고리 JSON을 내보내지 못했습니다.',
      },
      PDF: {
        done: (name, count) => `"${name}" 기준 배포 문서 ${count}건을 PDF로 내보냈습니다.`,
        failed: '카테고리 PDF를 내보내지 못했습니다.',
      },
    },
  },
  received: {
    DOCUMENT: {
      JSON: {
        done: (name) => `"${name}" 받은 문서를 Quorvane JSON으로 내보냈습니다.`,
        failed: '받은 문서 JSON을 내보내지 못했습니다.',
      },
      PDF: {
        done: (name) => `"${name}" 받은 문서를 PDF로 내보냈습니다.`,
        failed: '받은 문서 PDF를 내보내지 못했습니다.',
      },
    },
    CATEGORY: {
      JSON: {
        done: (name, count) =>
          `"${name}" 기준 받은 문서 ${count}건을 Quorvane JSON으로 내보냈습니다.`,
        failed: '받은 카테고리 JSON을 내보내지 못했습니다.',
      },
      PDF: {
        done: (name, count) => `"${name}" 기준 받은 문서 ${count}건을 PDF로 내보냈습니다.`,
        failed: '받은 카테고리 PDF를 내보내지 못했습니다.',
      },
    },
  },
}
