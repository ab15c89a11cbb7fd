import { useState } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import { brandNameOf, hasCustomBranding } from './linkBrand.ts'
import './Brand.css'

interface PublicShareBrandProps {
  readonly meta: PublicShareLinkMeta
  readonly compact?: boolean
}

/** Whose documents these are: the customer's own brand, or the product's. */
export function PublicShareBrand({ meta, compact = false }: PublicShareBrandProps) {
  return (
    <div className="public-share-brand" data-compact={compact}>
      {hasCustomBranding(meta) ? (
        <CustomerBrand meta={meta} />
      ) : (
        <BrandLogo subtitle="Public Docs" className="public-share-logo" />
      )}
    </div>
  )
}

function CustomerBrand({ meta }: { readonly meta: PublicShareLinkMeta }) {
  const t = useTranslator()
  const name = brandNameOf(meta)
  const [initial = ''] = name
  const logo = meta.brandingLogoDataUrl
  const [unreadableLogo, setUnreadableLogo] = useState<string | null>(null)
  return (
    <>
      {logo && logo !== unreadableLogo ? (
        <img src={logo} alt={t('{0} 로고', { 0: name })} onError={() => setUnreadableLogo(logo)} />
      ) : (
        <span className="public-share-monogram" aria-hidden="true">
          {initial.toUpperCase()}
        </span>
      )}
      <span className="public-share-brand-name">
        <strong title={name}>{name}</strong>
        {!meta.hideQuorvaneBranding && <small>Powered by Quorvane</small>}
      </span>
    </>
  )
}
