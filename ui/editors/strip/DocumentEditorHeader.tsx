/*
 * Draws the strip at the head of a document editor, with the title as an input and, for API
 * documents, the method as a select. It keeps no state of its own: what it shows is read from
 * `form`, and each edit goes to `change` as a function of the old form. Byline, messages and
 * actions are passed on to `DocumentStrip` as they come.
 */
import { ChevronDown } from 'lucide-react'
import type { DocumentType } from '../../../contract/api/documents.ts'
import { HTTP_METHODS, type HttpMethod } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { showWholeText } from '../../core/components/showWholeText.ts'
import { documentTypeLabel } from '../../core/display/documentLabels.ts'
import { methodColorVar } from '../../core/display/httpMethod.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { DocumentEditorProps } from '../editing.ts'
import { DocumentKindBadge } from './DocumentKindBadge.tsx'
import { DocumentStrip } from './DocumentStrip.tsx'
import './DocumentEditorHeader.css'

type DocumentEditorHeaderProps = Pick<DocumentEditorProps, 'form' | 'change' | 'strip'>

/**
 * These texts are handed to `translate` when the strip renders, so the language is chosen then and
 * not when the module loads. The `Record` type makes a new document type without an entry a
 * compile error.
 */
const UNTITLED: Readonly<Record<DocumentType, string>> = {
  API: '제목 없는 API 문서',
  TEXT: '제목 없는 일반 문서',
  INTERFACE: '제목 없는 인터페이스 명세',
}

/** The strip of an editor, in which title and method are changed. */
export function DocumentEditorHeader({ form, change, strip }: DocumentEditorHeaderProps) {
  useAppLanguage()
  const { documentType } = form
  // Built on the form that `change` passes in, not on the one from this render, so an edit does
  // not write back fields that have changed since. The spread keeps everything but the title.
  const changeTitle = (title: string) => change((old) => ({ ...old, title }))
  // Reached only for API documents, as the select is not drawn for the other types.
  const changeMethod = (method: HttpMethod) => change((old) => ({ ...old, method }))
  // `DocumentStrip` makes a heading of a title that is a string and places anything else as it is,
  // which is why the input can stand there. The other document types get a badge with the name of
  // their kind in place of the select.
  return (
    <DocumentStrip
      className="docs-editor-header-strip"
      crumbs={[
        translate('워크스페이스::one'),
        strip.workspaceName,
        documentTypeLabel(documentType),
      ]}
      title={
        <input
          className="docs-title-input"
          aria-label={translate('문서 제목')}
          placeholder={translate(UNTITLED[documentType])}
          autoComplete="off"
          value={form.title}
          onPointerMove={showWholeText}
          onChange={(event) => changeTitle(event.currentTarget.value)}
        />
      }
      badges={
        <>
          {documentType === 'API' ? (
            <MethodSelect method={form.method} onChange={changeMethod} />
          ) : (
            <DocumentKindBadge documentType={documentType} className="docs-strip-kind" />
          )}
          <Badge tone="accent">{translate('편집 중')}</Badge>
        </>
      }
      byline={strip.byline}
      message={strip.message}
      reviewComment={strip.reviewComment}
      replacedSections={strip.replacedSections}
      actions={strip.actions}
    />
  )
}

interface MethodSelectProps {
  readonly method: HttpMethod
  readonly onChange: (method: HttpMethod) => void
}

/**
 * The choice is found by its position, which gives a typed `HttpMethod` without a cast. The
 * options must therefore match HTTP_METHODS one to one and in order; an extra option on top would
 * shift every choice by one. With nothing selected the index is -1, the lookup gives undefined,
 * and the current method stays. Options have no `value`, so their text is what `value={method}` is
 * matched with.
 */
function MethodSelect({ method, onChange }: MethodSelectProps) {
  useAppLanguage()
  return (
    <span className="docs-method-select">
      <select
        aria-label={translate('HTTP 메서드')}
        style={{ color: methodColorVar(method) }}
        value={method}
        onChange={(event) => onChange(HTTP_METHODS[event.currentTarget.selectedIndex] ?? method)}
      >
        {HTTP_METHODS.map((choice) => (
          <option key={choice} style={{ color: methodColorVar(choice) }}>
            {choice}
          </option>
        ))}
      </select>
      <ChevronDown />
    </span>
  )
}
