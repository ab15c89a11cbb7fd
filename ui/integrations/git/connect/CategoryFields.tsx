import { RadioRows } from '../../../core/components/RadioRows.tsx'
import { SelectField } from '../../../core/components/SelectField.tsx'
import { TextField } from '../../../core/components/TextField.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { desktopErrorMessage } from '../../agent/bridgeErrors.ts'
import { CATEGORY_NAME_LIMIT, type CategoryOption, categoryNameOf } from './form.ts'
import type { PanelProps } from './useConnectForm.ts'

/** Where the documents go: into a new category, or on in one that exists. */
export function CategoryFields({ page, state }: PanelProps) {
  const t = useTranslator()
  const Fields = state.form.categoryMode === 'new' ? NewCategory : ExistingCategory
  return (
    <>
      <RadioRows
        label={t('문서 연결 방식')}
        options={[
          {
            value: 'new',
            title: t('새 문서 생성'),
            description: t('새 카테고리에 문서를 만듭니다'),
          },
          {
            value: 'existing',
            title: t('기존 문서에 연결'),
            description: t('기존 문서와 이력을 이어갑니다'),
          },
        ]}
        value={state.form.categoryMode}
        disabled={page.isRunning('connect')}
        onChange={(categoryMode) => state.change({ categoryMode })}
      />
      <Fields page={page} state={state} />
    </>
  )
}

function NewCategory({ page, state }: PanelProps) {
  const t = useTranslator()
  const name = categoryNameOf(state.form, state.branchName)
  return (
    <>
      <TextField
        label={t('문서 카테고리 이름')}
        placeholder={t('예: 사용자 API')}
        hint={t(
          '기존 문서는 유지하고 새 카테고리에 생성합니다. 연결 후에도 이름을 바꿀 수 있어요.',
        )}
        maxLength={CATEGORY_NAME_LIMIT}
        value={name}
        disabled={page.isRunning('connect')}
        onChange={(categoryName) => state.change({ categoryName })}
      />
      <p className="git-preview">
        {t('생성될 카테고리')} <b>{name.trim() || t('카테고리 이름을 입력해 주세요')}</b>
        <br />
        {t('선택한 브랜치의 API 문서가 이곳에 반영됩니다.')}
      </p>
    </>
  )
}

function ExistingCategory({ page, state }: PanelProps) {
  const t = useTranslator()
  const { isLoaded, failure } = state.categories
  const isAwaited = !isLoaded && failure === null
  const toOption = ({ id, path, documentCount, connected }: CategoryOption) => ({
    value: String(id),
    label: [path, t('문서 {0}개', { 0: documentCount }), connected && t('다른 브랜치 연결 중')]
      .filter(Boolean)
      .join(' · '),
    disabled: connected,
  })
  const prompt = isAwaited ? t('카테고리 불러오는 중…') : t('연결할 카테고리를 선택하세요')
  return (
    <>
      <SelectField
        label={t('기존 문서 카테고리')}
        options={[{ value: '', label: prompt }, ...state.categoryOptions.map(toOption)]}
        hint={
          failure ? (
            <span role="alert" className="app-field-error">
              {t('카테고리를 불러오지 못했습니다. 연결 창을 다시 열어 주세요. {0}', {
                0: t(desktopErrorMessage(failure)),
              })}
            </span>
          ) : !isAwaited && state.categoryOptions.length === 0 ? (
            t('이 워크스페이스에 기존 카테고리가 없습니다. 새 문서 생성을 선택해 주세요.')
          ) : (
            t(
              '연결을 해제했던 문서의 카테고리를 선택하세요. 카테고리 이름과 문서 이력을 유지합니다.',
            )
          )
        }
        value={String(state.category?.id ?? '')}
        disabled={isAwaited || page.isRunning('connect')}
        onChange={(id) => state.change({ categoryId: id ? Number(id) : null })}
      />
      <p className="git-preview">
        {t('이어서 동기화할 카테고리')}{' '}
        <b>{state.category?.path ?? t('기존 카테고리를 선택해 주세요')}</b>
        <br />
        {t(
          'HTTP 메서드와 경로가 같은 문서는 갱신하고, 없는 API는 추가합니다. 기본 URL은 Git 값을 반영하며, 관계없는 기존 문서는 유지합니다.',
        )}
      </p>
    </>
  )
}
